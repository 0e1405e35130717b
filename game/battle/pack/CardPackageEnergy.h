#pragma once
#include <vector>

namespace vobrk::Utils {

// The energy that each further card of a deck needs in a run.
std::vector<int> CardPackageEnergyList();
int CardPackageLevel(int energy);  // how many cards it is enough for

}  // namespace vobrk::Utils
