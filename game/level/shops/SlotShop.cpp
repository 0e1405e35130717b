#include "game/level/shops/SlotShop.h"

#include <algorithm>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Log.h"
#include "game/battle/Notices.h"
#include "game/battle/buffs/BuffSkillContainer.h"
#include "game/battle/control/TextCommand.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/Shapes.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/BottleManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/RunShops.h"
#include "game/core/Collections.h"
#include "game/core/EventName.h"
#include "game/core/Probability.h"
#include "game/core/Raise.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/level/flow/DreamRewards.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

namespace {

constexpr int SlotNum = 7;
constexpr int PackageSlotNum = 3;  // the first ones share the cards of the chosen schools
constexpr int FirstSchool = 1001, OfferedSchools = 5;

void TellRefresh(const PropertyHolder& holder, bool isDone) {
    if (holder.isLocalPlayer()) Raise(EventName::RoomEvent::OnDDSRefresh, isDone);
}

template <class T>
void Append(std::vector<T>& to, const std::vector<T>& from) {
    to.insert(to.end(), from.begin(), from.end());
}

void RaiseWeights(std::vector<int>& weights, const std::vector<int>& prices,
                  const OrderedMap<int, int>& changes) {
    for (size_t i = 0; i < weights.size(); i++) {
        auto change = changes.find(prices.at(i));
        if (change != changes.end()) weights[i] += change->second;
    }
}

// If nothing can be drawn, the slot stays empty.
void Put(DDSSlotData& slot, const std::vector<int>& weights, const std::vector<std::string>& content,
         const std::vector<int>& prices) {
    const bool isAny = std::ranges::any_of(weights, [](int weight) { return weight > 0; });
    slot.lockStatus = isAny ? DDSSlotData::Filled : DDSSlotData::Empty;
    slot.index = Utils::CalculateProbability(weights, -1);
    slot.config = isAny ? content.at(slot.index) : "";
    slot.price = isAny ? prices.at(slot.index) : 0;
}

// "OPERATION" or "OPERATION_SLOT"
void ObeySlots(PropertyHolder& holder, const std::string& data) {
    const std::vector<std::string> parts = Split(data, '_');
    const int operation = BaseTypeTranslate::ToInt(parts[0]);
    if (operation == SlotShop::Refresh) return slotShop->DDSRefresh(holder);
    if (parts.size() < 2) return;
    if (operation == SlotShop::SelectType) return slotShop->DDSSelectType(holder, parts[1]);
    const int place = BaseTypeTranslate::ToInt(parts[1]);
    switch (operation) {
        case SlotShop::BuySlot:
            return slotShop->DDSBuySlot(holder, place);
        case SlotShop::LockSlot:
            return slotShop->DDSLockSlot(holder, place);
        case SlotShop::UnlockSlot:
            return slotShop->DDSUnlockSlot(holder, place);
        case SlotShop::BuyReward:
            return slotShop->DDSBuyReward(holder, place);
        case SlotShop::SelectCard:
            return dreamRewards->DreamPlayerSetRewardIndex(holder, place);
    }
}
const TextCommand::Of registered{OtherMessageKeyValue::DreamDramaSummer, ObeySlots};

}  // namespace

SlotShop::SlotShop() = default;
SlotShop::~SlotShop() = default;

void SlotShop::DreamDramaSummerInit() {
    if (!SceneName::IsDreamDramaMap()) return;
    const auto& rows = DreamDramaSummerConfig::Instance->rowList();
    std::vector<int> schools;
    for (const auto& row : rows) {
        if (row.ID >= FirstSchool) schools.push_back(row.ID);
    }
    if (schools.empty()) return;
    constexpr int weight = 10;
    const std::vector<int> weights(schools.size(), weight);
    for (auto& player : LockvaneManager::Players()) {
        std::vector<int> drawn;
        Utils::CalculateProbability(weights, OfferedSchools, drawn, -1);
        std::vector<int>& offered = ddsPrepareDic[player->trueIndex];
        for (int i : drawn) offered.push_back(schools[i]);
    }
    const DreamDramaSummerConfigRow& first = rows.front();
    for (size_t i = 0; i < first.WeaponPriceAddTarget.size(); i++)
        FastWeaponRateChange[first.WeaponPriceAddTarget[i]] = first.WeaponPriceAddProbability.at(i);
    for (size_t i = 0; i < first.CardPackagePriceAddTarget.size(); i++)
        FastCardPackageRateChange[first.CardPackagePriceAddTarget[i]] =
            first.CardPackagePriceAddProbability.at(i);
}

void SlotShop::DDSSelectType(PropertyHolder& holder, const std::string& types) {
    const int player = holder.owner->trueIndex;
    if (!ddsPrepareDic.contains(player) || ddsSlotDataDic.contains(player)) return;
    const std::vector<std::string> chosen = Split(types, '|');
    if (chosen.size() != ChosenSchools) Log::Error("选择的流派数量错误：{0}", chosen.size());
    Rows rows;
    for (int id = 1; id <= SlotNum; id++) rows.push_back(*DreamDramaSummerConfig::Instance->Get(id));
    DreamDramaSummerConfigRow& packages = rows[0];
    packages.CardPackageProbability.clear();
    packages.CardPackageContent.clear();
    packages.CardPackagePrice.clear();
    for (const std::string& id : chosen) {
        const int school = BaseTypeTranslate::ToInt(id);
        if (!Utils::ArrayContain(ddsPrepareDic[player], school)) continue;  // it wasn't offered
        const DreamDramaSummerConfigRow& cards = *DreamDramaSummerConfig::Instance->Get(school);
        Append(packages.CardPackageProbability, cards.CardPackageProbability);
        Append(packages.CardPackageContent, cards.CardPackageContent);
        Append(packages.CardPackagePrice, cards.CardPackagePrice);
    }
    if (packages.CardPackageContent.empty()) return;
    ddsRowDic[player] = std::move(rows);
    ddsSlotDataDic[player] = Slots(SlotNum);
    ddsRefreshCostDic[player] = baseRefreshCost;
    DrawNumDic[player] = 0;
    DDSDrawReward(player, {});
}

void SlotShop::DDSDrawReward(int trueIndex, const std::vector<const CardConfigRow*>& activeCard) {
    Rows& rows = ddsRowDic[trueIndex];
    std::vector<std::string> unwanted;  // packages that the player has, or that lie in another slot
    for (const CardConfigRow* card : activeCard) unwanted.push_back(card->ID);
    for (const DDSSlotData& slot : ddsSlotDataDic[trueIndex]) {  // a second one would be useless
        if (slot.lockStatus == DDSSlotData::Kept) unwanted.push_back(slot.config);
    }
    const int missing = static_cast<int>(rows[0].CardPackageContent.size() - activeCard.size());
    bool isAnyOpen = false;
    for (int place = 0, forced = 0; DDSSlotData & slot : ddsSlotDataDic[trueIndex]) {
        DreamDramaSummerConfigRow& row = rows[place];
        const bool hasSchools = place++ < PackageSlotNum;
        if (slot.lockStatus != DDSSlotData::Empty && slot.lockStatus != DDSSlotData::Filled) continue;
        isAnyOpen = true;
        const bool isForced = hasSchools && !activeCard.empty() && forced < missing;
        forced += isForced;
        slot.type =
            isForced ? DDSSlotData::CardPackage : Utils::CalculateProbability(row.TypeProbability, -1);
        switch (slot.type) {
            case DDSSlotData::Weapon:
                RaiseWeights(row.WeaponProbability, row.WeaponPrice, FastWeaponRateChange);
                Put(slot, row.WeaponProbability, row.WeaponContent, row.WeaponPrice);
                break;
            case DDSSlotData::CardPackage:
                PutPackage(slot, hasSchools ? rows[0] : row, unwanted);
                break;
            case DDSSlotData::Card:
                Put(slot, row.CardProbability, row.CardContent, row.CardPrice);
                break;
            default:
                Put(slot, row.BottleProbability, row.BottleContent, row.BottlePrice);
        }
    }
    if (isAnyOpen) DrawNumDic[trueIndex]++;
}

void SlotShop::PutPackage(DDSSlotData& slot, DreamDramaSummerConfigRow& row,
                          std::vector<std::string>& unwanted) const {
    RaiseWeights(row.CardPackageProbability, row.CardPackagePrice, FastCardPackageRateChange);
    for (int& weight : row.CardPackageProbability) weight = std::max(weight, 1);
    std::vector<int> weights = row.CardPackageProbability;
    for (size_t i = 0; i < weights.size(); i++) {
        if (Utils::ArrayContain(unwanted, row.CardPackageContent.at(i))) weights[i] = 0;
    }
    Put(slot, weights, row.CardPackageContent, row.CardPackagePrice);
    unwanted.push_back(slot.config);
}

void SlotShop::DDSUpdateRefreshCost(int trueIndex) {
    const auto kept =
        std::ranges::count(ddsSlotDataDic[trueIndex], DDSSlotData::Kept, &DDSSlotData::lockStatus);
    ddsRefreshCostDic[trueIndex] = baseRefreshCost + ddsRefreshCostIncrease.at(kept);
}

SlotShop::Slots* SlotShop::SlotsOf(const PropertyHolder& holder) {
    auto slots = ddsSlotDataDic.find(holder.owner->trueIndex);
    return slots == ddsSlotDataDic.end() ? nullptr : &slots->second;
}

DDSSlotData* SlotShop::SlotOf(const PropertyHolder& holder, int slotIndex) {
    Slots* slots = SlotsOf(holder);
    return slots && slotIndex >= 0 && slotIndex < SlotNum ? &(*slots)[slotIndex] : nullptr;
}

void SlotShop::DDSRefresh(PropertyHolder& holder) {
    const Slots* slots = SlotsOf(holder);
    if (!slots) return;
    const bool isFixed = std::ranges::none_of(*slots, [](const DDSSlotData& slot) {
        return slot.lockStatus == DDSSlotData::Empty || slot.lockStatus == DDSSlotData::Filled;
    });
    if (isFixed) return TellRefresh(holder, false);
    const int player = holder.owner->trueIndex;
    const int cost = ddsRefreshCostDic[player];
    if (holder.ContainsBuffSkill(FreeRefresh)) {
        holder.skillController->buffSkillContainer->DeleteBuffSkill(FreeRefresh, 1);
    } else if (holder.money() >= cost) {
        holder.SetMoney(holder.money() - cost);
    } else {
        holder.Tell("金币不足");
        return TellRefresh(holder, false);
    }
    DDSDrawReward(player, holder.equipmentManager->GetActiveCardPackageCard(true));
    TellRefresh(holder, true);
}

void SlotShop::Change(const PropertyHolder& holder, int slotIndex, int from, int to) {
    DDSSlotData* slot = SlotOf(holder, slotIndex);
    slot->lockStatus = to;
    if (to != DDSSlotData::Empty) DDSUpdateRefreshCost(holder.owner->trueIndex);
    if (holder.isLocalPlayer()) Raise(EventName::RoomEvent::OnDDSSlotStatusChange, slotIndex, from);
}

void SlotShop::DDSBuySlot(PropertyHolder& holder, int slotIndex) {
    const DDSSlotData* slot = SlotOf(holder, slotIndex);
    if (!slot || slot->lockStatus != DDSSlotData::Locked) return;
    const int cost = ddsUnlockSlotCost.at(slotIndex);
    if (holder.money() < cost) return holder.Tell("金币不足");
    holder.SetMoney(holder.money() - cost);
    Change(holder, slotIndex, DDSSlotData::Locked, DDSSlotData::Empty);
}

void SlotShop::DDSLockSlot(PropertyHolder& holder, int slotIndex) {
    const DDSSlotData* slot = SlotOf(holder, slotIndex);
    if (!slot || slot->lockStatus != DDSSlotData::Filled) return;
    Change(holder, slotIndex, DDSSlotData::Filled, DDSSlotData::Kept);
}

void SlotShop::DDSUnlockSlot(PropertyHolder& holder, int slotIndex) {
    const DDSSlotData* slot = SlotOf(holder, slotIndex);
    if (!slot || slot->lockStatus != DDSSlotData::Kept) return;
    Change(holder, slotIndex, DDSSlotData::Kept, DDSSlotData::Filled);
}

void SlotShop::DDSBuyReward(PropertyHolder& holder, int slotIndex) {
    const DDSSlotData* slot = SlotOf(holder, slotIndex);
    if (!slot || slot->lockStatus < DDSSlotData::Filled) return;
    if (slot->type == DDSSlotData::Bottle && holder.isDead())  // the potion would have no effect
        return holder.Tell("倒地状态下无法进行购买");
    if (slot->type == DDSSlotData::Weapon && holder.shapes->curTransformIndex() >= 0)  // it wouldn't last
        return holder.Tell("变身时不能换武器");
    if (holder.money() < slot->price) return holder.Tell("金币不足");
    holder.SetMoney(holder.money() - slot->price);
    switch (slot->type) {
        case DDSSlotData::Weapon:
            if (SceneObject* made =
                    Utils::ItemTypeCreate(static_cast<int>(ItemType::Weapon), slot->config, holder.pos())) {
                holder.equipmentManager->DreamDramaSummerPickUp(*made->GetComponent<BaseWeapon>());
            }
            break;
        case DDSSlotData::CardPackage:
            DreamRewards::DreamDramaOrIDBCardPackage(
                holder, *NewCardPackageConfig::Instance->Get(slot->config), true);
            break;
        case DDSSlotData::Card:
            holder.equipmentManager->PickUpPickUpCard(CardConfig::Instance->Get(slot->config), true);
            break;
        default:
            holder.bottleManager->UseBottle(slot->config, 1, true);
    }
    Change(holder, slotIndex, slot->lockStatus, DDSSlotData::Empty);
}

}  // namespace vobrk
