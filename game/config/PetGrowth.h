#pragma once
#include <string>

// Pets have ten levels for each star. A star takes them all.
namespace vobrk::PetGrowth {

constexpr int mostStars = 5, levelsOfStar = 10, mostLevels = mostStars * levelsOfStar;

enum Step { Star, Level };  // as C2S_UpgradePet names them

// In PetStarLevelConfig: what the next star takes.
inline std::string StarKey(const std::string& pet, int stars) {
    constexpr int firstStar = 100;
    return pet + std::to_string(firstStar + stars);
}

}  // namespace vobrk::PetGrowth
