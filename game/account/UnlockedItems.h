#pragma once
#include <vector>

namespace vobrk::UIUtils {

// Tells what the account can do from now on, one thing after the other: keys of UnlockItemConfig.
void ShowUnlockedItems(const std::vector<int>& items);

}  // namespace vobrk::UIUtils
