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
    // Other tests say whether somebody can win.
    static void MakeEasy();
    // Crystals, and the plates that begin a siege or open a gate: the hero by itself walks past.
    void StandWhereWanted();
    static void StrikeDown() { MyLockvaneManager::EnterTick(&StrikeNow); }
    static void StrikeNow();
    // Comes from beside the gate: it doesn't take players who stood there when it opened.
    void Enter(const BaseTrigger& gate);
    // One that is open.
    static const BaseTrigger* Find(TriggerType type);
};

}  // namespace vobrk
