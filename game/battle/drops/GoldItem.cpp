#include "game/battle/drops/GoldItem.h"

#include "engine/base/Kinds.h"
#include "engine/base/LvRandom.h"
#include "engine/base/Text.h"
#include "engine/world/SerializeData.h"
#include "game/battle/CountedEvents.h"
#include "game/battle/Looks.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/rules/CampManager.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/Settings.h"
#include "game/core/AudioClipManager.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/core/SerializeDataKey.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/SyncTimer.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<GoldItem> goldItem;
const Kinds<Component>::Of<SoulItem> soulItem;
const Kinds<Component>::Of<StarItem> starItem;

void Tell(std::string_view event, const PropertyHolder& holder, int number) {
    Raise(Text("{0}{1}", event, holder.index), number);
}

}  // namespace

void GoldItem::Awake() {
    if (auto* data = GetComponent<SerializeData>()) {
        if (const std::string* id = data->FindValue(SerializeDataKey::GoldIdKey)) goldId = *id;
    }
    fastPhysicsItem = GetComponent<FastPhysicsItem>();
    fastPhysicsItem->customData = this;
}

FP GoldItem::SetPosition(const LvVector2& start, const LvVector2& end) {
    lvTransform2D()->SetPosition(end);
    fastPhysicsItem->SetIsDisable(true);
    const FP flight = LvVector2::Distance(start, end);  // one unit a second
    if (auto* look = GetComponent<IPickupLook>()) look->FlyFrom(start, flight);
    LockvaneManager::Timer().SetTimer(
        [self = LifeRef(this)](int32_t) {
            if (self) self->fastPhysicsItem->SetIsDisable(false);
        },
        flight);
    return flight;
}

void GoldItem::PickUp(PropertyHolder& holder) {
    if (!ShoppingProtectUtil::CanPick(holder, *this)) return;
    if (pickUpTick != 0 && pickUpTick != LockvaneManager::Ticks()) return;
    pickUpTick = LockvaneManager::Ticks();
    pickUpHolderList.push_back(&holder);
    if (pickUpHolderList.size() > 1) return;
    // Draws later in this tick, when everybody has asked.
    LockvaneManager::Timer().SetTimer(
        [self = LifeRef(this)](int32_t) {
            if (!self) return;
            auto& askers = self->pickUpHolderList;
            const int drawn = LvRandom::Range(0, int(askers.size()), RandomSeedType::Normal);
            if (PropertyHolder* collector = askers[drawn].Get()) self->Collect(*collector);
        },
        0);
}

void GoldItem::Collect(PropertyHolder& collector) {
    fastPhysicsItem->SetIsDisable(true);
    if (auto* look = GetComponent<IPickupLook>()) look->FlyTo(collector, FP::Half);
    LockvaneManager::Timer().SetTimer(
        [self = LifeRef(this), collector = LifeRef(&collector)](int32_t) {
            if (!self) return;
            if (collector) self->HolderPickUp(*GoldConfig::Instance->Get(self->goldId), *collector.Get());
            GameResourceManager::SyncReturn(self->Owner());
        },
        FP::Half);
}

void GoldItem::HolderPickUp(const GoldConfigRow& row, PropertyHolder& holder) {
    if (row.Money != 0) Tell(EventName::GameEvent::OnPickUpGold, holder, row.Money);
    holder.SetMoney(holder.money() + row.Money);
    if (holder.isPlayer()) CountedEvent::PlayerGetGold.Raise(&holder, row.Money);
}

void GoldItem::ResetObj() {
    Owner()->layer = CampManager::GoldLayer(-1);
    pickUpHolderList.clear();
    protectHolderIndex = 0;
    canSeePlayerIndex = -1;
    pickUpTick = 0;
    shoppingProtectTime = 0;
}

void SoulItem::HolderPickUp(const GoldConfigRow& row, PropertyHolder& holder) {
    holder.cardPackageEnergyNum += row.Money;
    if (holder.isLocalPlayer()) Raise(EventName::GameEvent::OnCardPackageEnergyChange, &holder, true);
}

void StarItem::HolderPickUp(const GoldConfigRow& row, PropertyHolder& holder) {
    if (row.Money != 0) Tell(EventName::GameEvent::OnPickUpStar, holder, row.Money);
    holder.SetStar(holder.star() + row.Money);
    if (holder.isLocalPlayer()) {
        if (const auto* sound = BaseSettingConfig::Instance->TryGet("PickUpStarSoundEffect")) {
            if (!sound->Value2.empty()) AudioClipManager::PlayEffectSound(sound->Value2[0]);
        }
    }
    Effects::Show("^^PickUpStarEffect.prefab", holder.pos(), &holder.holderCloneData);
}

}  // namespace vobrk
