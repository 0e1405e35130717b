#pragma once
#include <string>
#include <vector>

namespace vobrk {

// What is missing for rows of the loaded tables to be of any use: other rows, or a number without which the
// game never shows them.
std::vector<std::string> FindGaps();

}  // namespace vobrk
