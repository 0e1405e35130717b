#pragma once
#include <cstddef>

// What is forged in the town for the next run, by the WeaponType of its row.
namespace vobrk::Forging {

constexpr int firstWeapon = 100, potion = 200;  // weapons lie between them
constexpr size_t mostPotions = 5;               // that one can take along

}  // namespace vobrk::Forging
