#include "game/protocol/messages/TransferMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_Transfer, S2C_Transfer, C2S_TransferRewardView, TransferRewardData,
                              S2C_TransferRewardView, C2S_TransferRewardExchange, S2C_TransferRewardExchange,
                              C2S_TransferRewardOpenBox, S2C_TransferRewardOpenBox>
    registered;

}  // namespace vobrk
