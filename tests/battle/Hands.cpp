#include "tests/battle/Hands.h"

#include "engine/base/StreamBuffer.h"
#include "engine/world/World.h"
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/control/LocalPredictionComponent.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/MyLockvaneManager.h"

namespace vobrk {

namespace {

void WriteRecord(SyncedData& record) {
    static_cast<AbstractLockstep::Game&>(*MyLockvaneManager::instance()).GetLocalData(record.inputData);
}

LvVector2 ToNearestFoe(const PropertyHolder& hero) {
    LvVector2 nearest(1000, 0);
    for (auto& [index, holder] : PropertyManager::Instance()->propertyDic) {
        const LvVector2 way = holder->pos() - hero.pos();
        const bool isFoe = LayerUtil::GameObjectInLayerMask(holder->Owner(), hero.AimLayerMask());
        if (isFoe && !holder->isDead() && way.LengthSquared() < nearest.LengthSquared()) nearest = way;
    }
    return nearest;
}

// None before all foes are dead.
const BaseTrigger* OpenGate() {
    for (BaseTrigger* gate : World::FindComponents<BaseTrigger>()) {
        if (gate->triggerType == TriggerType::ChangeScene) return gate;
    }
    return nullptr;
}

}  // namespace

void Hands::Update() {
    if (const PropertyHolder* hero = PropertyManager::Instance()->localPlayer.Get()) Act(*hero);
}

// In another mood every now and then.
void Hands::Act(const PropertyHolder& hero) {
    const int ticks = LockvaneManager::Ticks();
    const uint32_t mood = static_cast<uint32_t>(ticks / 16 * 7 + hero.index) * 2654435761u;
    aim = ToNearestFoe(hero);
    LvVector2 way(static_cast<int>(mood >> 8 & 7) - 3, static_cast<int>(mood >> 16 & 7) - 3);
    if (mood >> 24 & 1) {
        const BaseTrigger* gate = OpenGate();
        way = gate ? gate->lvTransform2D()->position() - hero.pos() : aim;
    }
    moveInput = way.normalized();
    isButton[static_cast<int>(ButtonName::Button1)] = mood >> 25 & 3;
    for (ButtonName pressed :
         {ButtonName::Button3, ButtonName::Button6, ButtonName::Button7, ButtonName::Button15}) {
        SetButtonIndex(pressed, static_cast<uint8_t>(ticks / 40 % 100));
    }
}

void Hands::WritePlaces(PropertyHolder& hero, SyncedData& record) {
    Act(hero);
    PredictionManager& prediction = *PredictionManager::Instance();
    if (!hero.Owner()->GetComponent<LocalPredictionComponent>()) {
        hero.Owner()->AddComponent<LocalPredictionComponent>()->Init(hero);
        prediction.ForceSetTick(record.tick);
    }
    prediction.Update(record.tick + 1);
    WriteRecord(record);
}

void Hands::WriteSpeeds(PropertyHolder& hero, SyncedData& record) {
    Act(hero);
    const BasePhysicsController& body = *hero.physicsController;
    SpeedCalculater speeds;
    speeds.SetValueBy(body.speedCalculater);
    speeds.AddSpeed(MoveInput() * body.speed(), 0, hero.GetDecayTime());
    StreamBuffer bytes;
    speeds.SerializeForPrediction(bytes);
    SetPredictionPosAndVelocity({LvVector2(FP::MinValue), bytes.ToArray(), 0});
    WriteRecord(record);
}

}  // namespace vobrk
