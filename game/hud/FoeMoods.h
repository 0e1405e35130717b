#pragma once
#include <string>
#include <vector>

namespace vobrk {

// Icons for what all foes of a level have in common. They are shown once, and not over each foe.
std::vector<std::string> FoeMoods();

}  // namespace vobrk
