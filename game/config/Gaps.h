#pragma once
#include <string>
#include <vector>

namespace vobrk {

// Finds rows of the loaded tables that have no effect, because another row is missing, or a number without
// which the game never shows them.
std::vector<std::string> FindGaps();

}  // namespace vobrk
