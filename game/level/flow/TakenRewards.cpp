#include "game/level/flow/TakenRewards.h"

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Text.h"
#include "game/battle/BattleState.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/BottleManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Weapons.h"
#include "game/level/flow/RewardChoice.h"

namespace vobrk {

namespace {

bool IsLive(SerializeKey key) { return PlayerDataSerializeUtil::CheckNeedSerialize(key); }

std::string& Carried(const PropertyHolder& holder, SerializeKey key) {
    return CustomLockvaneManager::instance()->GetNextPlayerDataDic(holder.owner->id)[key];
}

void Append(std::string& list, char separator, const std::string& entry) {
    if (!list.empty()) list += separator;
    list += entry;
}

void TakeWeapon(PropertyHolder& holder, const WeaponConfigRow& row, int weaponIndex) {
    if (IsLive(SerializeKey::EquipmentManagerExtraWeaponMaxNum)) {
        holder.equipmentManager->weaponIndex = weaponIndex;
        holder.equipmentManager->weaponHook = row.WeaponName;
        return;
    }
    const std::string weapon = row.WeaponName + "^";
    if (weaponIndex == 0) {
        Carried(holder, SerializeKey::EquipmentManagerWeapon) = weapon;
        return;
    }
    std::string& text = Carried(holder, SerializeKey::EquipmentManagerExtraWeapon);
    std::vector<std::string> weapons;
    if (!text.empty()) weapons = Split(text, '%');
    const auto place = static_cast<size_t>(weaponIndex - 1);
    place < weapons.size() ? void(weapons[place] = weapon) : weapons.push_back(weapon);
    text.clear();
    for (const std::string& one : weapons) Append(text, '%', one);
}

void TakeMoney(PropertyHolder& holder, const GoldConfigRow& row) {
    struct Currency {
        SerializeKey key;
        void (*add)(PropertyHolder& holder, int amount);
    };
    static const Currency currencies[] = {
        {SerializeKey::PropertyHolderMoney, [](auto& holder, int n) { holder.SetMoney(holder.money() + n); }},
        {SerializeKey::PropertyCardPackageEnergy,
         [](auto& holder, int n) { holder.cardPackageEnergyNum += n; }},
        {SerializeKey::PropertyHolderStar, [](auto& holder, int n) { holder.SetStar(holder.star() + n); }},
        {SerializeKey::PropertyHolderDiamond,
         [](auto& holder, int n) { holder.SetDiamond(holder.diamond() + n); }},
        {SerializeKey::PropertyHolderExp, [](auto& holder, int n) { holder.SetExp(holder.exp() + n); }},
        {SerializeKey::PropertyHolderCrystal,
         [](auto& holder, int n) { holder.SetCrystal(holder.crystal() + n); }},
        {SerializeKey::PropertyHolderNewYearMoney,
         [](auto& holder, int n) { holder.SetNewYearMoney(holder.newYearMoney() + n); }},
    };
    if (row.Type < 0 || row.Type >= static_cast<int>(std::size(currencies))) {
        throw std::runtime_error(Text("GoldConfig {0}没有实现Type为{1}", row.ID, row.Type));
    }
    const Currency& currency = currencies[row.Type];
    if (IsLive(currency.key)) return currency.add(holder, row.Money);
    std::string& text = Carried(holder, currency.key);
    text = std::to_string((text.empty() ? 0 : BaseTypeTranslate::ToInt(text)) + row.Money);
}

void TakeBottle(PropertyHolder& holder, const BottleConfigRow& row) {
    if (IsLive(SerializeKey::EquipmentManagerBottleUse)) {
        // If this level is over for the player or for all, the potion works in the next one.
        const bool isTooLate =
            row.ExtraSceneNum == 0 ? holder.isDead() : row.ExtraSceneNum > 0 && battleState->isChangeScene;
        if (isTooLate) {
            holder.bottleManager->UseInNextLevel(row.ID);
        } else {
            holder.bottleManager->UseBottle(row.ID, 1, true);
        }
    } else if (row.ExtraSceneNum != 0) {
        std::string& text = Carried(holder, SerializeKey::EquipmentManagerBottleUse);
        BottleManager next;
        next.Init(&holder);
        next.DeSerialize(text);
        next.UseInNextLevel(row.ID);
        text = next.Serialize();
    }
}

void TakeMaterials(PropertyHolder& holder, const MaterialFallConfigRow& row) {
    if (IsLive(SerializeKey::PropertyMaterial)) return Utils::HolderPickUpMaterialFall(holder, row);
    std::string& text = Carried(holder, SerializeKey::PropertyMaterial);
    for (size_t i = 0; i < row.MaterialConfig.size(); i++) {
        const int place = MaterialConfig::Instance->TryGetListIndex(row.MaterialConfig[i]);
        if (place >= 0) Append(text, '^', Text("{0}%{1}", place, row.Num.at(i)));
    }
}

}  // namespace

void TakeRewardCard(PropertyHolder& holder, const CardConfigRow& row) {
    if (IsLive(SerializeKey::EquipmentManagerRewardCard)) {
        holder.equipmentManager->PickUpRewardCard(&row);
    } else {
        Append(Carried(holder, SerializeKey::EquipmentManagerRewardCard), '%', row.ID);
    }
}

void TakeCardPackageCard(PropertyHolder& holder, const CardConfigRow& row) {
    if (IsLive(SerializeKey::EquipmentManagerCardPackage)) {
        holder.equipmentManager->PickUpCardPackageCard(&row);
    } else {
        Append(Carried(holder, SerializeKey::EquipmentManagerCardPackage), '%', row.ID);
    }
}

void TakeReward(PropertyHolder& holder, const SelectRewardItemData& reward, int weaponIndex) {
    Utils::ItemActions take;
    take.weapon = [&](const WeaponConfigRow& row) { TakeWeapon(holder, row, weaponIndex); };
    take.gold = [&](const GoldConfigRow& row) { TakeMoney(holder, row); };
    take.card = [&](const CardConfigRow& row) { TakeRewardCard(holder, row); };
    take.skillHolder = [&](const SkillHolderConfigRow& row) {
        if (IsLive(SerializeKey::BaseSkillControllerSkillHolder)) {
            holder.skillController->baseSkillHolderHook = row.Id;
        } else {
            Carried(holder, SerializeKey::BaseSkillControllerSkillHolder) = row.Id;
        }
    };
    take.bottle = [&](const BottleConfigRow& row) { TakeBottle(holder, row); };
    take.materialFall = [&](const MaterialFallConfigRow& row) { TakeMaterials(holder, row); };
    Utils::ItemTypeAction(reward.type, reward.config, take);
}

}  // namespace vobrk
