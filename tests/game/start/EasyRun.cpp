#include "tests/game/start/EasyRun.h"

namespace vobrk {

void EasyRun::EnterTown() {
    ASSERT_TRUE(EntersTown()) << Ui::Dump();
    hand.Wait(1);
    SceneLoader::On().afterLoad.Add(Listener<>([] {
        if (IsInRun())
            SceneSerializeData::Instance()->SetValue(SerializeDataKey::AIAutoKey, "OfflinePlayerAITree");
    }));
}

void EasyRun::MakeEasy() {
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

void EasyRun::StandWhereWanted() {
    const auto& all = PropertyManager::Instance()->propertyDic;
    const bool hasFoes = std::ranges::any_of(all, [](auto& one) {
        return one.second->stateManager && !one.second->isDead() &&
               CampManager::GetCampName(one.second->Owner()) != CampName::Camp_1;
    });
    for (const BaseTrigger* trigger : World::FindComponents<BaseTrigger>()) {
        const bool isPlate =
            trigger->triggerType == TriggerType::Survive || trigger->triggerType == TriggerType::Active;
        const bool isWanted = trigger->triggerType == TriggerType::CreateWarpGate || (isPlate && !hasFoes);
        if (!isWanted || trigger->triggerWay != TriggerWay::HolderEnter || trigger->isDestroy ||
            trigger->fastPhysicsItem->isDisable())
            continue;
        MyLockvaneManager::EnterTick(
            [place = trigger->lvTransform2D()->position()] { BasePhysicsController::PutAt(Hero(), place); });
        break;
    }
}

void EasyRun::StrikeNow() {
    DamageParam blow;
    blow.damageMin = blow.damageMax = 100000;
    const auto all = PropertyManager::Instance()->propertyDic;
    for (auto& [index, holder] : all)
        if (holder->health && !holder->isPlayer() && !holder->isDead()) holder->health->Damage(blow);
}

void EasyRun::Enter(const BaseTrigger& gate) {
    const LvVector2 place = gate.GetComponent<LvTransform2D>()->position();
    PutHero(place + LvVector2(place.x > 0 ? -4 : 4, place.y > 0 ? -4 : 4));  // not behind a wall
    PutHero(place);
}

const BaseTrigger* EasyRun::Find(TriggerType type) {
    for (const BaseTrigger* trigger : World::FindComponents<BaseTrigger>())
        if (trigger->triggerType == type && (type != TriggerType::ChangeSceneEchoDream || IsOpen(*trigger)))
            return trigger;
    return nullptr;
}

}  // namespace vobrk
