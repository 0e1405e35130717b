#pragma once
#include <string>
#include <vector>

#include "game/battle/pack/SimpleEquipmentManager.h"

namespace vobrk {

// What the local player will go on with, in whichever form the scene keeps it: the cards count for combos, the
// slots tell where a new thing goes and what it replaces. An empty text is an empty slot.
struct PlayerPack {
    SimpleEquipmentManager cards;
    std::vector<std::string> weapons;  // "staff_001Weapon^skin"; the hand, then the spare ones
    int freeWeapon = 0;                // where a new one goes unless the player says otherwise
    std::string skillHolder;

    PlayerPack();
};

}  // namespace vobrk
