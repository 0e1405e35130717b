#include "game/lockstep/AdditionalBridge.h"

namespace vobrk {

const std::vector<std::type_index> AdditionalBridge::bridge{typeid(KelvoForLockvane)};

}  // namespace vobrk
