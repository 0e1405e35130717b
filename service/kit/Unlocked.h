#pragma once
#include "game/config/UnlockItem.h"
#include "service/Service.h"

namespace vobrk {

// Whether an account can use this feature, because of its rank or because it was given the feature.
bool IsUnlocked(Service& service, const std::string& uid, UnlockItem item);

}  // namespace vobrk
