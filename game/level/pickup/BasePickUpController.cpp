#include "game/level/pickup/BasePickUpController.h"

#include <algorithm>
#include <map>

#include "engine/base/Kinds.h"
#include "engine/base/LvRandom.h"
#include "engine/base/Text.h"
#include "engine/sim/casts/FastPhysicsManager.h"
#include "game/battle/CountedEvents.h"
#include "game/battle/Notices.h"
#include "game/battle/Talk.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/control/IInput.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/drops/GoldItem.h"
#include "game/battle/entity/BaseStateManager.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/rules/CampManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Weapons.h"
#include "game/core/Conversions.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/core/SceneName.h"
#include "game/core/SerializeDataKey.h"
#include "game/core/TextUtils.h"
#include "game/level/triggers/BaseTrigger.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<BasePickUpController> registered;

using Event = EventName::GameEvent;

BaseTrigger* TriggerOf(const FastPhysicsItem* item) {
    return item ? item->customData.As<BaseTrigger>() : nullptr;
}

}  // namespace

void BasePickUpController::InitAfterPropertyHolderStart() {
    const int milliseconds = propertyHolder->propertyConfigRow->SavePlayerTime;
    savePlayerTime = milliseconds == 0 ? FP(2) : Utils::ToMilliFP(milliseconds);
    TellChange(nullptr);
}

// --- What is in reach

bool BasePickUpController::IsHandUp() const {
    return propertyHolder->inputController && propertyHolder->inputController->isHandUp();
}

void BasePickUpController::LookAround(void (BasePickUpController::*answer)(const Items&),
                                      const LvVector2& size, int layerMask) {
    FastPhysicsManager::BoxCastAllInThread(
        propertyHolder->pos(), size,
        [self = LifeRef(this), answer](const Items& items) {
            if (self) (self.Get()->*answer)(items);
        },
        layerMask);
}

void BasePickUpController::UpdateBeforeInputController() {
    // A player in a gate must not set it off again: a gate takes only one player a tick, and would keep the
    // others out.
    if (propertyHolder->isDead() || propertyHolder->isDisappear()) {
        Stop();  // it may be reviving somebody
        curData = {};
        return Announce(false);
    }
    if (!canPickUp || LockvaneManager::Time() < nextPickUpCheckTime) return;
    if (!isSaving()) {
        if (IsHandUp() && findType == DataType::None) {  // the AI takes nothing
            curData = {};
            Announce(false);
        } else {
            LookAround(&BasePickUpController::OverlapCircleCallBack, OverlapSize,
                       propertyHolder->pickUpLayerMask);
        }
    }
    LookAround(&BasePickUpController::OverlapCircleGoldCallBack, OverlapGoldSize,
               CampManager::GoldMask(propertyHolder->index));
}

void BasePickUpController::UpdateByAITree() {
    if (propertyHolder->isDead()) {
        Stop();
        curData = {};
        return Announce(true);
    }
    if (!canPickUp || isSaving() || LockvaneManager::Time() < nextPickUpCheckTime) return;
    LookAround(&BasePickUpController::AITreeOverlapCircleCallBack, OverlapSize,
               propertyHolder->pickUpLayerMask);
}

void BasePickUpController::OverlapCircleCallBack(const Items& items) {
    const bool isTalking = propertyHolder->talkController && propertyHolder->talkController->isEnterTalk();
    if (isSaving() || isTalking || propertyHolder->isDead()) return;
    ChooseNearest(items);
    insideTriggers.LeaveOthers(items, *propertyHolder);
    Announce(false);
    if (std::exchange(isWantedNow, false) && wanted && curData.collider == wanted) PickUp();
}

void BasePickUpController::AITreeOverlapCircleCallBack(const Items& items) {
    if (isSaving() || propertyHolder->isDead()) return;
    ChooseNearest(items);
    Announce(true);
}

void BasePickUpController::OverlapCircleGoldCallBack(const Items& items) {
    nextPickUpCheckTime = LockvaneManager::Time() + FP::EN1;
    if (propertyHolder->isDead()) return;
    for (FastPhysicsItem* item : items) {
        auto* gold = item->customData.As<GoldItem>();
        if (gold && ThrowForSinglePlayerUtils::CanPropertyHolderSee(*gold, *propertyHolder)) {
            gold->PickUp(*propertyHolder);
        }
    }
}

void BasePickUpController::ReachFor(FastPhysicsItem& item) {
    wanted = &item;
    isWantedNow = true;
}

void BasePickUpController::ChooseNearest(const Items& items) {
    if (wanted && std::ranges::count(items, wanted.Get()) == 0) wanted = {};
    curData = {};
    FP nearest = FP::MaxValue;
    for (FastPhysicsItem* item : items) {
        Data data = CreateData(*item);
        const FP distance =
            wanted == item ? 0 : LvVector2::DistanceSquared(propertyHolder->pos(), item->pos());
        if (data.dataType == DataType::None || distance >= nearest) continue;
        nearest = distance;
        curData = std::move(data);
    }
}

void BasePickUpController::Announce(bool isQuiet) {
    if (lastData == curData) return;
    if (lastData.dataType == DataType::Talk) propertyHolder->talkController->EndAutoTalk();
    BaseTrigger* last = TriggerOf(lastData.collider.Get());
    if (last && !isQuiet) last->OnPlayerCanTriggerChange(*propertyHolder, false);
    lastData = curData;
    if (isQuiet) return;
    if (curData.dataType == DataType::Talk) propertyHolder->talkController->AutoTalk(curData.collider.Get());
    BaseTrigger* now = TriggerOf(curData.collider.Get());
    if (now) now->OnPlayerCanTriggerChange(*propertyHolder, true);
    if (now && now->isDestroy) return;  // it was taken at once: nobody could read a hint
    TellChange(curData.dataType == DataType::None ? nullptr : &curData);
}

void BasePickUpController::TellChange(const Data* data) const {
    if (isLocalPlayer()) Raise(Event::OnPickUpChange, data);
}

BasePickUpController::Data BasePickUpController::CreateData(FastPhysicsItem& item) {
    Data data;
    if (&item == propertyHolder->fastPhysicsItem) return data;
    auto is = [&](DataType type) {
        data.dataType = type;
        data.collider = &item;
    };
    PropertyHolder* entity = PropertyHolder::Of(&item);
    if (IsRightFindType(DataType::Save) && CanSave(entity)) {
        is(DataType::Save);
        data.targetHolder = entity;
        return data;
    }
    if (!propertyHolder->isPlayer()) return data;
    if (IsRightFindType(DataType::Trigger)) {
        if (!IsHandUp()) insideTriggers.Check(item, *propertyHolder);
        BaseTrigger* trigger = TriggerOf(&item);
        if (trigger && trigger->CanPickUp(*propertyHolder)) return CreateTriggerData(item, *trigger);
    }
    const EquipmentManager* pack = propertyHolder->equipmentManager;
    ITalker* talker = propertyHolder->talkController;
    if (IsRightFindType(DataType::Equipment) && pack && pack->IsEquipment(item)) {
        is(DataType::Equipment);
        data.weaponRow = EquipmentManager::GetConfigRow(item);
    } else if (IsRightFindType(DataType::SkillHolder) && propertyHolder->skillController &&
               BaseSkillController::IsSkillHolder(item, *propertyHolder)) {
        is(DataType::SkillHolder);
        data.skillHolderRow = dynamic_cast<SkillHolderItem&>(*item.customData).skillHolder->row;
    } else if (IsRightFindType(DataType::Talk) && talker && talker->IsTalk(&item)) {
        is(DataType::Talk);
        data.targetHolder = entity;
    }
    return data;
}

BasePickUpController::Data BasePickUpController::CreateTriggerData(FastPhysicsItem& item,
                                                                   BaseTrigger& trigger) {
    Data data;
    data.dataType = DataType::Trigger;
    data.collider = &item;
    // 1: taken at once, with a notice; 2: taken at once; otherwise only a hero that plays by itself takes it
    // at once.
    const bool isAuto = propertyHolder->inputController && propertyHolder->inputController->isAutoAI;
    auto comes = [&](int mode) { return mode == 1 || mode == 2 || isAuto; };
    if (trigger.triggerType == TriggerType::Card) {
        data.cardRow = CardConfig::Instance->TryGet(trigger.FindValue(SerializeDataKey::CardConfigKey));
        const CardConfigRow* row = data.cardRow;
        if (row && comes(row->IsAutoPickUp)) {
            AutoPickUp(trigger, row->Translate(row->Name_TxLocalize), row->IsAutoPickUp == 1 || isAuto);
        }
    } else if (trigger.triggerType == TriggerType::Bottle) {
        data.bottleRow = BottleConfig::Instance->TryGet(trigger.FindValue(SerializeDataKey::BottleKey));
        const BottleConfigRow* row = data.bottleRow;
        if (row && comes(row->IsAutoPickUp))
            AutoPickUp(trigger, row->Translate(row->Name_TxLocalize), row->IsAutoPickUp == 1);
    } else if (trigger.triggerType == TriggerType::MaterialFall) {
        auto* row = MaterialFallConfig::Instance->TryGet(trigger.FindValue(SerializeDataKey::ConfigKey));
        if (row && comes(row->IsAutoPickUp)) {
            AutoPickUp(trigger, row->Translate(row->Name_TxLocalize), row->IsAutoPickUp == 1 || isAuto);
        }
    }
    return data;
}

void BasePickUpController::AutoPickUp(BaseTrigger& trigger, const std::string& name, bool isToast) {
    if (IsHandUp()) return;
    if (trigger.triggerType == TriggerType::Card && !propertyHolder->equipmentManager->CanPickUpCard()) {
        if (isLocalPlayer()) Notices::Toast(Utils::GetTranslationSafely("卡牌已满"));
        return;
    }
    const BaseStateManager& state = *propertyHolder->stateManager;
    if (isSaving() || !(state.CanUseSkill() || state.GetisAccumlate()) || !UseTrigger(trigger)) return;
    if (isToast && isLocalPlayer()) {
        Notices::Toast(Utils::GetTranslationSafely("获取") + name);
    }
}

// --- Taking it

bool BasePickUpController::PickUp() {
    lastPickUpTime = LockvaneManager::Time();
    if (!curData.collider || !propertyHolder->stateManager->CanUseSkill() || isSaving()) return false;
    const BaseTrigger* trigger = TriggerOf(curData.collider.Get());
    if (trigger && trigger->triggerType == TriggerType::ChangeScene) return false;
    if (curData.weaponRow || curData.skillHolderRow || curData.cardRow || curData.bottleRow) {
        PickUpManager::Instance()->AddPickUpController(*this);
    } else {
        Take();
    }
    return true;
}

void BasePickUpController::Take() {
    FastPhysicsItem* item = curData.collider.Get();
    if (!item) return;
    switch (curData.dataType) {
        case DataType::None:
            break;
        case DataType::Save:
            SavePlayer();
            break;
        case DataType::Trigger:
            if (BaseTrigger* trigger = TriggerOf(item)) UseTrigger(*trigger);
            break;
        case DataType::Equipment:
            propertyHolder->equipmentManager->PickUpEquipment(item);
            break;
        case DataType::SkillHolder:
            propertyHolder->skillController->PickUpSkillHolder(*item);
            break;
        case DataType::Talk:
            propertyHolder->talkController->Talk(item);
            break;
    }
}

bool BasePickUpController::MayTake() const {
    const FastPhysicsItem* item = curData.collider.Get();
    const auto* kept = item ? dynamic_cast<const IShoppingProtect*>(item->customData.Get()) : nullptr;
    return item && (!kept || ShoppingProtectUtil::CanPick(*propertyHolder, *kept));
}

bool BasePickUpController::UseTrigger(BaseTrigger& trigger) {
    return trigger.CanPickUp(*propertyHolder) && ShoppingProtectUtil::CanPick(*propertyHolder, trigger) &&
           trigger.Trigger(*propertyHolder);
}

void BasePickUpController::TriggerChangeScene() {
    BaseTrigger* trigger = TriggerOf(curData.collider.Get());
    if (trigger && trigger->triggerType == TriggerType::ChangeScene) trigger->Trigger(*propertyHolder);
}

void BasePickUpController::OnButton() {
    if (!isWeaponClick || lockWeaponStatusChangeThisPress) return;
    if (LockvaneManager::Time() <= lastPickUpTime + 1) return;
    lockWeaponStatusChangeThisPress = true;
    if (isLocalPlayer() && !SceneName::IsDreamDramaMap()) {
        InputManager::Instance()->PressButton(ButtonName::Button17);
    }
}

void BasePickUpController::OnButtonUp() {
    EquipmentManager* pack = propertyHolder->equipmentManager;
    const bool isClick = std::exchange(isWeaponClick, false);
    const bool isLockChange = std::exchange(lockWeaponStatusChangeThisPress, false);
    if (isClick && !isLockChange && pack && !pack->isLockWeapon) pack->ChangeActiveWeapon(false);
    Stop();
}

// A player who dies while holding the button doesn't change the weapon by letting go of it later.
void BasePickUpController::OnCharacterDead() {
    isWeaponClick = false;
    Stop();
}

// --- Reviving others

bool BasePickUpController::CanSave(const PropertyHolder* target) const {
    return target && target->isPlayer() && target->lvCollider2D() &&
           target->Owner()->layer == propertyHolder->Owner()->layer && target->isDead() &&
           !target->isBeingSaved &&
           LvVector2::DistanceSquared(target->pos(), propertyHolder->pos()) <= SavePlayerReaiusSqr;
}

void BasePickUpController::SavePlayer() {
    PropertyHolder* target = curData.targetHolder.Get();
    if (!CanSave(target)) return;
    target->isBeingSaved = true;
    Raise(Text("{0}{1}", Event::OnBeginBeSaved, target->index), LockvaneManager::Time(), savePlayerTime);
    saveTimer.Set(
        [this] {
            CountedEvent::SavePlayer.Raise(propertyHolder);
            if (curData.targetHolder) curData.targetHolder->Reborn(false, true);
            EndSave();
        },
        savePlayerTime);
    lastData = {};
    TellChange(nullptr);
}

void BasePickUpController::OnSyncedUpdate() {
    if (!isSaving()) return;
    const PropertyHolder* target = curData.targetHolder.Get();
    const bool isNear =
        target && LvVector2::DistanceSquared(target->pos(), propertyHolder->pos()) <= SavePlayerReaiusSqr;
    if (!isNear || !target->isDead()) Stop();
}

void BasePickUpController::Stop() {
    if (!isSaving()) return;
    saveTimer.Remove();
    EndSave();
}

void BasePickUpController::EndSave() {
    PropertyHolder* target = curData.targetHolder.Get();
    if (!target) return;
    target->isBeingSaved = false;
    Raise(Text("{0}{1}", Event::OnStopBeSaved, target->index));
}

// --- Several at once

void PickUpManager::AddPickUpController(BasePickUpController& controller) {
    pickUpControllerList.push_back(&controller);
    if (pickUpControllerList.size() > 1) return;
    // Settles it later in this tick, when everybody has said what they want.
    LockvaneManager::Timer().SetTimer([this](int32_t) { Settle(); }, 0);
}

void PickUpManager::Settle() {
    std::map<int32_t, std::vector<BasePickUpController*>> takers;  // by the thing's index
    for (auto& controller : std::exchange(pickUpControllerList, {})) {
        if (!controller || !controller->MayTake()) continue;
        takers[controller->curData.collider->index()].push_back(controller.Get());
    }
    for (auto& [index, controllers] : takers) {
        const int count = static_cast<int>(controllers.size());
        const int drawn = count == 1 ? 0 : LvRandom::Range(0, count, RandomSeedType::Normal);
        controllers[static_cast<size_t>(drawn)]->Take();
    }
}

}  // namespace vobrk
