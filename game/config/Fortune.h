#pragma once
#include <random>
#include <vector>

#include "game/config/Forging.h"
#include "game/config/tables/Materials.h"

// Players can bring fortune to their camp, in the battle of the camps.
namespace vobrk::Fortune {

constexpr int material = 1246;
constexpr int least = 10;     // that must be brought at once
constexpr int onlyAsks = -1;  // as an amount or a side in a request: only asks for the state

// The potion for the next run that a player gets in return. It depends only on how much the player has
// brought so far, so the game and the service choose the same one. Null if there are no recipes.
inline const ForgingConfig::Row* PotionFor(int brought) {
    std::vector<const ForgingConfig::Row*> potions;
    for (auto& row : ForgingConfig::Instance->rowList())
        if (row.WeaponType == Forging::potion) potions.push_back(&row);
    if (potions.empty()) return nullptr;
    return potions[std::minstd_rand(static_cast<unsigned>(brought))() % potions.size()];
}

}  // namespace vobrk::Fortune
