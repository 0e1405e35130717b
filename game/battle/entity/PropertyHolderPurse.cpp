// What an entity earns, pays, and takes along to the next level.
#include <algorithm>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Log.h"
#include "game/battle/CountedEvents.h"
#include "game/battle/entity/BuffEffects.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/Shapes.h"
#include "game/battle/skills/TransformRowData.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/RunShops.h"
#include "game/core/Collections.h"
#include "game/core/TextUtils.h"

namespace vobrk {

namespace {

using Loot = std::vector<const MaterialFallConfigRow*>;

template <class List, class ToText>
std::string JoinTexts(const List& list, ToText toText) {
    std::string joined;
    for (const auto& item : list) joined += (joined.empty() ? "" : "^") + toText(item);
    return joined;
}

std::string LootText(const Loot& list) {
    return JoinTexts(list, [](const MaterialFallConfigRow* row) { return row->ID; });
}

Loot ReadLoot(const std::string& text) {
    Loot list;
    for (const std::string& id : Split(text, '^')) {
        if (const MaterialFallConfigRow* row = MaterialFallConfig::Instance->TryGet(id)) list.push_back(row);
    }
    return list;
}

int SumOfMatching(const TrackableList<ICheapReduce*>& buffs, int type,
                  std::vector<const CheapConfigRow*> ICheapReduce::*rows) {
    int sum = 0;
    for (const ICheapReduce* buff : buffs) {
        for (const CheapConfigRow* row : buff->*rows) {
            if (row->Type.empty() || Utils::ArrayContain(row->Type, type)) sum += row->ReduceNum;
        }
    }
    return sum;
}

}  // namespace

std::string HolderMoneyData::ToString() const {
    return Text("{0}_{1}_{2}_{3}_{4}_{5}", money, star, exp, diamond, crystal, newYearMoney);
}

void PropertyHolder::SetCurrency(int HolderMoneyData::*currency, std::string_view name, int value) {
    if (moneyData) {
        (*moneyData).*currency = value;
    } else if (value != 0) {
        Log::Error("{0} {1}赋值{2}", Owner()->name, propertyConfigRow ? propertyConfigRow->ID : "", name);
    }
}

void PropertyHolder::SetMoney(int value) {
    const int spent = money() - value;
    if (moneyData && isPlayer() && spent > 0) CountedEvent::SpendGold.Raise(this, spent);
    SetCurrency(&HolderMoneyData::money, "money", value);
    if (!moneyData) return;
    if (onMoneyChange) onMoneyChange();
    RefreshSatisfied(CheckType::GoldNum);
}

int PropertyHolder::ReduceNum(int type, int baseNum, int& cheap0Total, int& cheap1Total) const {
    cheap0Total = SumOfMatching(cheapReduce0List, type, &ICheapReduce::cheap0ConfigList);
    cheap1Total = 0;
    int price = baseNum - cheap0Total;
    if (price > 1) {
        cheap1Total = SumOfMatching(cheapReduce1List, type, &ICheapReduce::cheap1ConfigList);
        price = (1000 - cheap1Total) * price / 1000;
    }
    return std::max(price, 1);
}

void PropertyHolder::Serialize(CarriedData& data) {
    auto write = [&data](SerializeKey key, const std::string& text) {
        if (PlayerDataSerializeUtil::CheckNeedSerialize(key)) data[key] = text;
    };
    using enum SerializeKey;
    write(PropertyHolderMoney, std::to_string(money()));
    write(TransformSkillRow,
          shapes->isNeedSerializeTransform() ? shapes->transformRowDataArray[0]->Serialize() : "");
    write(PropertyHolderStar, std::to_string(star()));
    if (cloneScaleMul != 0) write(HolderScaleMul, std::to_string(cloneScaleMul.RawValue()));
    if (cloneBulletScaleMul != 0) write(HolderBulletScaleMul, std::to_string(cloneBulletScaleMul.RawValue()));
    write(PropertyHolderExp, std::to_string(exp()));
    write(PropertyHolderDiamond, std::to_string(diamond()));
    write(PropertyHolderCrystal, std::to_string(crystal()));
    write(PropertyHolderNewYearMoney, std::to_string(newYearMoney()));
    write(PropertyMaterial,
          JoinTexts(materialDic, [](auto& entry) { return Text("{0}%{1}", entry.first, entry.second); }));
    write(PropertyCardPackageEnergy, std::to_string(cardPackageEnergyNum));
    write(PropertyTrophy, LootText(lootList));
    write(PropertySafeTrophy, LootText(safeLootList));
}

void PropertyHolder::DeSerialize(const CarriedData& data) {
    isSerialized = true;
    std::string text;
    auto read = [&](SerializeKey key) {
        return PlayerDataSerializeUtil::CheckNeedDeserialize(key, data, text) && !text.empty();
    };
    auto number = [&] { return BaseTypeTranslate::ToInt(text); };
    auto scale = [&](FP& ofClone, FP& added) {
        ofClone = FP::FromRaw(BaseTypeTranslate::ToLong(text));
        added += ofClone;
    };
    using enum SerializeKey;
    if (read(PropertyHolderMoney)) SetMoney(number());
    if (read(TransformSkillRow)) serializeTransformSkillRow = text;
    if (read(PropertyHolderStar)) SetStar(number());
    if (read(HolderScaleMul)) scale(cloneScaleMul, addScaleMul);
    if (read(HolderBulletScaleMul)) scale(cloneBulletScaleMul, addBulletScaleMul);
    if (read(PropertyHolderExp)) SetExp(number());
    if (read(PropertyHolderDiamond)) SetDiamond(number());
    if (read(PropertyHolderCrystal)) SetCrystal(number());
    if (read(PropertyHolderNewYearMoney)) SetNewYearMoney(number());
    if (read(PropertyMaterial)) {
        materialDic.clear();
        for (const std::string& entry : Split(text, '^')) {
            const std::vector<std::string> parts = Split(entry, '%');
            materialDic[BaseTypeTranslate::ToInt(parts.at(0))] = BaseTypeTranslate::ToInt(parts.at(1));
        }
    }
    if (read(PropertyCardPackageEnergy)) cardPackageEnergyNum = number();
    if (read(PropertyTrophy)) lootList = ReadLoot(text);
    if (read(PropertySafeTrophy)) safeLootList = ReadLoot(text);
}

}  // namespace vobrk
