#pragma once
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/lockstep/MyLockvaneManager.h"

namespace vobrk {

// For tests of the way through rooms. Whether a player can win is tested elsewhere.
inline void HealHero() {
    const PropertyHolder* hero = PropertyManager::LocalPlayer();
    auto* health = hero ? hero->GetComponent<CharacterHealth>() : nullptr;
    if (health && health->curHP() > 0 && health->curHP() < health->maxHP)
        MyLockvaneManager::EnterTick([=] { health->SetCurHP(health->maxHP); });
}

}  // namespace vobrk
