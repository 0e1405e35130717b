#pragma once
#include <string>
#include <vector>

namespace vobrk {

// The signs of what all foes of a level have alike, which is told once and not over each of them.
std::vector<std::string> FoeMoods();

}  // namespace vobrk
