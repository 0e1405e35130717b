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
    // Crystals, and the plates that begin a siege or open a gate: the hero by itself walks past.
    void StandWhereWanted() {
        const auto& all = PropertyManager::Instance()->propertyDic;
        const bool hasFoes = std::ranges::any_of(all, [](auto& one) {
            return one.second->stateManager && !one.second->isDead() &&
                   CampManager::GetCampName(one.second->Owner()) != CampName::Camp_1;
        });
        for (const BaseTrigger* trigger : World::FindComponents<BaseTrigger>()) {
            const bool isPlate =
                trigger->triggerType == TriggerType::Survive || trigger->triggerType == TriggerType::Active;
            const bool isWanted =
                trigger->triggerType == TriggerType::CreateWarpGate || (isPlate && !hasFoes);
            if (!isWanted || trigger->triggerWay != TriggerWay::HolderEnter || trigger->isDestroy ||
                trigger->fastPhysicsItem->isDisable())
                continue;
            MyLockvaneManager::EnterTick([place = trigger->lvTransform2D()->position()] {
                BasePhysicsController::PutAt(Hero(), place);
            });
            break;
        }
    }
    static void StrikeDown() { MyLockvaneManager::EnterTick(&StrikeNow); }
    static void StrikeNow() {
        DamageParam blow;
        blow.damageMin = blow.damageMax = 100000;
        const auto all = PropertyManager::Instance()->propertyDic;
        for (auto& [index, holder] : all)
            if (holder->health && !holder->isPlayer() && !holder->isDead()) holder->health->Damage(blow);
    }
    // From beside it: a gate takes nobody along who stood where it opened.
    void Enter(const BaseTrigger& gate) {
        const LvVector2 place = gate.GetComponent<LvTransform2D>()->position();
        PutHero(place + LvVector2(-4, -4));
        PutHero(place);
    }
    // One that is open.
    static const BaseTrigger* Find(TriggerType type) {
        for (const BaseTrigger* trigger : World::FindComponents<BaseTrigger>())
            if (trigger->triggerType == type &&
                (type != TriggerType::ChangeSceneEchoDream || IsOpen(*trigger)))
                return trigger;
        return nullptr;
    }
};

}  // namespace vobrk
