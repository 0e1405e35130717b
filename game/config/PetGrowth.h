#pragma once
#include <string>

// A pet has ten levels for each star. The next star needs all of them.
namespace vobrk::PetGrowth {

constexpr int mostStars = 5, levelsOfStar = 10, mostLevels = mostStars * levelsOfStar;

enum Step { Star, Level };  // as C2S_UpgradePet numbers them

// The key in PetStarLevelConfig for the price of the next star.
inline std::string StarKey(const std::string& pet, int stars) {
    constexpr int firstStar = 100;
    return pet + std::to_string(firstStar + stars);
}

}  // namespace vobrk::PetGrowth
