#pragma once
#include <string>
#include <vector>

#include "game/config/UnlockItem.h"

namespace vobrk {

// What the account can do by its rank, or because it was given the feature.
bool IsUnlocked(UnlockItem item);
void TellWhyLocked(UnlockItem item);  // in a toast

namespace Utils {
std::string GetWhyUnlockItemLockStr(UnlockItem item);
}

// Tells what the account can do from now on, one thing after the other: keys of UnlockItemConfig.
namespace UIUtils {
void ShowUnlockedItems(const std::vector<int>& items);
}

}  // namespace vobrk
