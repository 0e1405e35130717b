#pragma once
#include "engine/world/SerializeData.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/battle/rules/CampManager.h"
#include "game/core/SerializeDataKey.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "tests/game/start/PlayedRun.h"

namespace vobrk {

// A run from the town and back: the hero fights by itself, and each hit is the last one.
struct EasyRun : PlayedRun {
    static bool IsInRun() {
        return !SceneName::IsRoomScene() && !SceneName::IsLobby() && !SceneName::IsMain();
    }

    void EnterTown();
    // Whether somebody can win is for others to say.
    static void MakeEasy();
    // Crystals, and the plates that begin a siege or open a gate: the hero by itself walks past.
    void StandWhereWanted();
    static void StrikeDown() { MyLockvaneManager::EnterTick(&StrikeNow); }
    static void StrikeNow();
    // From beside it: a gate takes nobody along who stood where it opened.
    void Enter(const BaseTrigger& gate);
    // One that is open.
    static const BaseTrigger* Find(TriggerType type);
};

}  // namespace vobrk
