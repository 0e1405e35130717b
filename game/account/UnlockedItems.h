#pragma once
#include <string>
#include <vector>

#include "game/config/UnlockItem.h"

namespace vobrk {

// Whether the account has this feature, by its rank or because it was given it.
bool IsUnlocked(UnlockItem item);
void TellWhyLocked(UnlockItem item);  // in a toast

namespace Utils {
std::string GetWhyUnlockItemLockStr(UnlockItem item);
}

// Shows what the account can do from now on, one thing after the other. `items` are keys of UnlockItemConfig.
namespace UIUtils {
void ShowUnlockedItems(const std::vector<int>& items);
}

}  // namespace vobrk
