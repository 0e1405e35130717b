#include "game/account/Send.h"

#include "game/online/QuillonNetwork.h"

namespace vobrk {

const std::string& SenderId() { return QuillonNetwork::player().UserId; }

}  // namespace vobrk
