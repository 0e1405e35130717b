#pragma once
#include <random>
#include <vector>

#include "game/config/tables/Materials.h"

namespace vobrk {

// What a camp gives in return for fortune, a potion for the next run. It is drawn by all that the player has
// brought the camp so far: so the game and the service come to the same one. None when there are no recipes.
inline const ForgingConfig::Row* FortunePotion(int brought) {
    constexpr int potion = 200;  // as a WeaponType
    std::vector<const ForgingConfig::Row*> potions;
    for (auto& row : ForgingConfig::Instance->rowList())
        if (row.WeaponType == potion) potions.push_back(&row);
    if (potions.empty()) return nullptr;
    return potions[std::minstd_rand(static_cast<unsigned>(brought))() % potions.size()];
}

}  // namespace vobrk
