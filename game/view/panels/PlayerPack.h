#pragma once
#include <string>
#include <vector>

#include "game/battle/pack/SimpleEquipmentManager.h"

namespace vobrk {

// The things with which the local player will go on, no matter how the scene stores them. The cards count for
// combos. The slots show where a new thing goes and what it replaces. An empty text is an empty slot.
struct PlayerPack {
    SimpleEquipmentManager cards;
    std::vector<std::string> weapons;  // "staff_001Weapon^skin"; the hand, then the spare ones
    int freeWeapon = 0;                // for a new weapon, unless the player chooses another slot
    std::string skillHolder;

    PlayerPack();
};

}  // namespace vobrk
