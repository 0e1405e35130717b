#include "engine/world/SerializeData.h"
#include "game/battle/Notices.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/rules/PropertyLimitManager.h"
#include "game/config/tables/Drops.h"
#include "game/core/EventName.h"
#include "game/core/MilliFields.h"
#include "game/core/Raise.h"
#include "game/core/SerializeDataKey.h"
#include "game/core/TextUtils.h"
#include "game/level/flow/TriggerManager.h"
#include "game/level/shops/LootStorage.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/Later.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<OnceTrigger> onceTrigger;
const Kinds<Component>::Of<OnEnterTrigger> onEnterTrigger;
const Kinds<Component>::Of<SwitchTrigger> switchTrigger;
const Kinds<Component>::Of<DelayTrigger> delayTrigger;

// The packs for trophies are full only when both are.
bool IsBackpackFull(const PropertyHolder& holder) {
    return static_cast<int>(holder.lootList.size()) >= PropertyLimitManager::LootLimit &&
           static_cast<int>(holder.safeLootList.size()) >= LootStorage::SafeLootLimit(holder);
}

}  // namespace

bool OnceTrigger::CanTrigger(PropertyHolder& holder) {
    if (!BaseTrigger::CanTrigger(holder)) return false;
    if (triggerType != TriggerType::MaterialFall) return true;
    const MaterialFallConfigRow* row =
        MaterialFallConfig::Instance->TryGet(FindValue(SerializeDataKey::ConfigKey));
    if (!row || !row->showInBackpack || !IsBackpackFull(holder)) return true;
    holder.Tell("战利品背包已满");
    return false;
}

bool OnceTrigger::Trigger(PropertyHolder& holder) {
    if (!BaseTrigger::Trigger(holder)) return false;
    Disable();
    return true;
}

void OnceTrigger::ResetTrigger(FP delay) {
    Later(delay, [this] {
        if (fastPhysicsItem) {
            fastPhysicsItem->SetIsDisable(false);
            fastPhysicsItem->AddToDynamicTree();
        }
        const std::string animation = FindValue(SerializeDataKey::RestAnimatorIDKey);
        if (onReset && !animation.empty()) onReset(animation);
    });
}

void OnEnterTrigger::ReadFields(FieldReader& reader) {
    BaseTrigger::ReadFields(reader);
    ReadMilli(reader, "triggerTimeOutTime", triggerTimeOutTime);
}

// Is called again and again while somebody stays, and each call puts off the next time. So it goes off again
// only after nobody was there for a while.
bool OnEnterTrigger::CanTrigger(PropertyHolder& holder) {
    if (!BaseTrigger::CanTrigger(holder)) return false;
    const FP now = LockvaneManager::Time();
    return std::exchange(canTriggerTimeInner, now + triggerTimeOutTime) <= now;
}

void SwitchTrigger::ReadFields(FieldReader& reader) {
    BaseTrigger::ReadFields(reader);
    reader.Read("once", once);
}

void SwitchTrigger::OnTrigger(PropertyHolder& holder) {
    isOn = !isOn;
    BaseTrigger::OnTrigger(holder);
    if (once) Disable();
}

void DelayTrigger::ReadFields(FieldReader& reader) {
    reader.Read("objectArray", objectArray);
    ReadMilli(reader, "delayTime", delayTime);
}

void DelayTrigger::OnSyncedStart() {
    for (auto& object : objectArray) {
        auto* trigger = object ? object->GetComponent<BaseTrigger>() : nullptr;
        if (!trigger || trigger->triggerType != TriggerType::ChangeScene) continue;
        Raise(EventName::GameEvent::OnDelayTriggerFindWarpGate, delayTime);
        break;
    }
    Later(delayTime, [objects = objectArray] {
        for (auto& object : objects) {
            if (object) TriggerManager::ActiveGameObject(*object);
        }
    });
    GameResourceManager::SyncDestroy(Owner());
}

}  // namespace vobrk
