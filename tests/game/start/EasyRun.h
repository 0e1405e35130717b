#pragma once
#include "engine/world/SerializeData.h"
#include "game/battle/damage/Health.h"
#include "game/core/SerializeDataKey.h"
#include "tests/game/start/PlayedRun.h"

namespace vobrk {

// A run from the town and back: the hero fights by itself, and each hit is the last one.
struct EasyRun : PlayedRun {
    static bool IsInRun() {
        return !SceneName::IsRoomScene() && !SceneName::IsLobby() && !SceneName::IsMain();
    }
    static RoomCustomDataManager& Run() { return *RoomCustomDataManager::Instance(); }

    void EnterTown() {
        ASSERT_TRUE(EntersTown()) << Ui::Dump();
        hand.Wait(1);
        SceneLoader::On().afterLoad.Add(Listener<>([] {
            if (IsInRun())
                SceneSerializeData::Instance()->SetValue(SerializeDataKey::AIAutoKey, "OfflinePlayerAITree");
        }));
    }
    // Whether somebody can win is for others to say.
    static void MakeEasy() {
        MyLockvaneManager::EnterTick([] {
            for (auto& [index, holder] : PropertyManager::Instance()->propertyDic) {
                if (!holder->health) continue;
                if (holder->isPlayer()) {
                    holder->health->isInvincible = true;
                } else if (holder->health->curHP() > 1) {
                    holder->health->SetCurHP(1);
                }
            }
        });
    }
};

}  // namespace vobrk
