#pragma once
#include <cstddef>

// Things that are forged in the town for the next run. These are the WeaponTypes of their rows.
namespace vobrk::Forging {

constexpr int firstWeapon = 100, potion = 200;  // weapons are from 100 to 199
constexpr size_t mostPotions = 5;               // that a player can take along

}  // namespace vobrk::Forging
