#include "game/level/triggers/BaseTrigger.h"

#include "engine/base/AlsoCall.h"
#include "engine/base/Log.h"
#include "engine/world/SerializeData.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/core/EventName.h"
#include "game/core/MilliFields.h"
#include "game/core/Raise.h"
#include "game/core/SerializeDataKey.h"
#include "game/level/SizeSerialize.h"
#include "game/level/flow/TriggerManager.h"
#include "game/level/spawn/ObjChange.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/Later.h"
#include "game/lockstep/LvFollowTransform2D.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<BaseTrigger> baseTrigger;
const Kinds<Component>::Of<SizeSerialize> sizeSerialize;

// Triggers of these types have lists of objects, in which a placeholder may stand.
bool ListsObjects(TriggerType type) {
    return type == TriggerType::Survive || type == TriggerType::CleanEnemy ||
           type == TriggerType::CreateWarpGateByClean || type == TriggerType::CheckObjDestroy;
}

void TellMiniMap(std::string_view event, IMiniMapItem* item) { Raise(event, item); }

}  // namespace

BaseTrigger::BaseTrigger() = default;
BaseTrigger::~BaseTrigger() = default;

void BaseTrigger::ReadFields(FieldReader& reader) {
    reader.Read("triggerWay", triggerWay);
    reader.Read("triggerType", triggerType);
    ReadMilli(reader, "triggerDelayTime", triggerDelayTime);
    ReadMilli(reader, "triggerCoolingTime", triggerCoolingTime);
    ReadMilli(reader, "triggerDelayActiveTime", triggerDelayActiveTime);
    ReadMilli(reader, "triggerAutoDestroyTime", triggerAutoDestroyTime);
    reader.Read("forHolderType", forHolderType);
    reader.Read("miniMapShowType", miniMapShowType);
    reader.Read("miniMapItemSpritePath", miniMapItemSpritePath);
    reader.Read("pickUpShowPos", pickUpShowPos);
    reader.Read("forecePutPlayerTogetherSizeSerialize", forecePutPlayerTogetherSizeSerialize);
    reader.Read("dependTrigger", dependTrigger);
}

void BaseTrigger::Awake() {
    serializeData = GetComponent<SerializeData>();
    fastPhysicsItem = GetComponent<FastPhysicsItem>();
    if (fastPhysicsItem) fastPhysicsItem->customData = this;
    if (serializeData && ListsObjects(triggerType)) {
        FollowChangedObjects(SerializeDataKey::CreateObjKey);
        FollowChangedObjects(SerializeDataKey::DestroyObjKey);
    }
    for (auto& trigger : dependTrigger) {
        if (trigger) trigger->triggerTogetherTrigger.push_back(this);
    }
}

// When a placeholder has made its object, the object replaces it in the list.
void BaseTrigger::FollowChangedObjects(std::string_view key) {
    const SerializeData::Data* data = serializeData->Find(key);
    if (!data) return;
    for (size_t i = 0; i < data->orvelObjArray.size(); i++) {
        auto* listed = dynamic_cast<SceneObject*>(data->orvelObjArray[i].Get());
        auto* placeholder = listed ? listed->GetComponent<IObjChange>() : nullptr;
        if (!placeholder) continue;
        AlsoCall(placeholder->onCreateObj, [lists = Ref(serializeData), key, i](SceneObject& created) {
            if (lists) lists->Find(key)->orvelObjArray.at(i) = &created;
        });
    }
}

BuilderCreateSerializeData* BaseTrigger::builderCreateSerializeData() const {
    return GetComponent<BuilderCreateSerializeData>();
}

std::string BaseTrigger::FindValue(std::string_view key) const {
    BuilderCreateSerializeData* data = builderCreateSerializeData();
    const std::string* value = data ? data->FindValue(key) : nullptr;
    return value ? *value : "";
}

void BaseTrigger::OnSyncedStart() {
    level = TriggerManager::instance();
    std::tie(triggerMechanism, triggerAction) = level->RegisterTrigger(*this);
    triggerTick = LockvaneManager::Ticks();
    if (!dependTrigger.empty() && fastPhysicsItem) fastPhysicsItem->RemoveFromDynamicTree();
    canTriggerTime = LockvaneManager::Time() + triggerDelayActiveTime;
    if (triggerAutoDestroyTime > 0) Later(triggerAutoDestroyTime, [this] { Destroy(); });
    TellMiniMap(EventName::GameEvent::OnMiniMapItemRegsiter, this);
    if (onSyncedStart) onSyncedStart();
}

void BaseTrigger::OnSyncedUpdate() {
    if (triggerWay != TriggerWay::HolderEnter) return EndHook();  // saves time: foes drop thousands of things
    CountTimeInside();
}

void BaseTrigger::CountTimeInside() {
    if (triggerMechanism) triggerMechanism->OnSyncedUpdate();
}

void BaseTrigger::Later(FP delay, std::function<void()> work) {
    vobrk::Later(delay, [self = LifeRef(this), work = std::move(work)] {
        if (self && !self->isDestroy) work();
    });
}

bool BaseTrigger::CanTrigger(PropertyHolder& holder) {
    if (isDestroy || !triggerMechanism || triggerTick == LockvaneManager::Ticks()) return false;
    if (fastPhysicsItem && fastPhysicsItem->isDisable()) return false;
    if (LockvaneManager::Time() < canTriggerTime) return false;
    if (forHolderType == 1 && !holder.isPlayer()) return false;
    if (forHolderType == 2 && holder.isPlayer()) return false;
    return triggerMechanism->CanTrigger(holder);
}

bool BaseTrigger::Trigger(PropertyHolder& holder) {
    if (!CanTrigger(holder)) return false;
    triggerTick = LockvaneManager::Ticks();  // triggers may depend on each other
    // Goes by index, since triggers may be added meanwhile.
    for (size_t i = 0; i < triggerTogetherTrigger.size(); i++) {
        BaseTrigger* together = triggerTogetherTrigger[i].Get();
        if (together && LockvaneManager::IsInLockvane(together->Owner())) together->Trigger(holder);
    }
    canTriggerTime = LockvaneManager::Time() + FP::Max(triggerDelayTime, triggerCoolingTime);
    if (triggerDelayTime == 0) {
        OnTrigger(holder);
    } else {
        Later(triggerDelayTime, [this, holder = LifeRef(&holder)] {
            if (holder) OnTrigger(*holder.Get());
        });
    }
    return true;
}

void BaseTrigger::OnTrigger(PropertyHolder& holder) {
    if (isDestroy) return;  // a trigger that went off with it may have destroyed it
    PutPlayerTogetherWhenTrigger(holder);
    triggerAction->Execute(*this, holder);
    TriggerManager::instance()->Trigger(*this, holder);
    if (onTrigger) onTrigger();
}

void BaseTrigger::PutPlayerTogetherWhenTrigger(PropertyHolder& holder) {
    if (!forecePutPlayerTogetherSizeSerialize) return;
    const SizeSerialize& area = *forecePutPlayerTogetherSizeSerialize;
    const AABB box(area.GetComponent<LvFollowTransform2D>()->position(), area.size.x, area.size.y);
    std::vector<PropertyHolder*> outside;
    for (auto& player : LockvaneManager::Players()) {
        PropertyHolder* entity = PropertyManager::Instance()->GetHolder(player->trueIndex);
        if (entity && !box.Contains(entity->pos())) outside.push_back(entity);
    }
    FetchPlayers(outside, holder.pos(), {1, 1}, true);
}

bool BaseTrigger::CanPickUp(const PropertyHolder& holder) const {
    return triggerWay != TriggerWay::HolderEnter && canTriggerTime < LockvaneManager::Time() &&
           ThrowForSinglePlayerUtils::CanPropertyHolderSee(*this, holder);
}

std::string BaseTrigger::GetMiniMapSprite() const {
    return ThrowForSinglePlayerUtils::CanLocalPlayerSee(*this) ? miniMapItemSpritePath : "";
}

void BaseTrigger::OnHolderEnterTrigger(PropertyHolder& holder, bool hasWalkedIn) {
    if (auto* inside = dynamic_cast<HolderEnterMechanism*>(triggerMechanism.get()))
        inside->HolderEnter(holder, hasWalkedIn);
}

void BaseTrigger::OnPlayerLeaveTrigger(PropertyHolder& holder) {
    if (auto* inside = dynamic_cast<HolderEnterMechanism*>(triggerMechanism.get()))
        inside->HolderLeave(holder);
}

bool BaseTrigger::HasInside(const PropertyHolder& holder) const {
    auto* inside = dynamic_cast<const HolderEnterMechanism*>(triggerMechanism.get());
    return inside && inside->insideHolderDic.contains(holder.index);
}

void BaseTrigger::OnPlayerCanTriggerChange(const PropertyHolder& holder, bool canTrigger) {
    std::erase(pickedOutBy, holder.index);
    if (canTrigger) pickedOutBy.push_back(holder.index);
    if (onPlayerCanTriggerChange) onPlayerCanTriggerChange(!pickedOutBy.empty());
}

void BaseTrigger::SetTriggerEnable(bool isEnable) {
    TellMiniMap(
        isEnable ? EventName::GameEvent::OnMiniMapItemRegsiter : EventName::GameEvent::OnMiniMapItemRemove,
        this);
    if (fastPhysicsItem) fastPhysicsItem->SetIsDisable(!isEnable);
}

void BaseTrigger::Disable() {
    SetTriggerEnable(false);
    if (fastPhysicsItem) fastPhysicsItem->RemoveFromDynamicTree();
}

void BaseTrigger::Destroy() {
    if (std::exchange(isDestroy, true)) return;
    TellMiniMap(EventName::GameEvent::OnMiniMapItemRemove, this);
    if (auto tell = std::exchange(onDestroy, nullptr)) tell();
    triggerMechanism.reset();
    if (triggerAction) triggerAction->DestroyTrigger(*this);
    triggerAction = nullptr;
    TriggerManager::instance()->TriggerDestroy(*this);
    GameResourceManager::SyncDestroy(Owner());
}

// The trigger may be destroyed together with its parent, without a call of `Destroy`.
void BaseTrigger::OnDestroy() {
    if (triggerAction && level) triggerAction->DestroyTrigger(*this);
    triggerAction = nullptr;
}

}  // namespace vobrk
