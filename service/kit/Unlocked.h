#pragma once
#include "game/config/UnlockItem.h"
#include "service/Service.h"

namespace vobrk {

// Whether an account has got that far: by its rank, or because it was given the feature.
bool IsUnlocked(Service& service, const std::string& uid, UnlockItem item);

}  // namespace vobrk
