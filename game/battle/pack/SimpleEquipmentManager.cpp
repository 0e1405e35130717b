#include "game/battle/pack/SimpleEquipmentManager.h"

#include "game/config/ConfigHelper.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Skills.h"
#include "game/config/tables/Weapons.h"
#include "game/core/Collections.h"

namespace vobrk {

void SimpleEquipmentManager::SetWeaponRow(const WeaponConfigRow* row) {
    _weaponRow = row;
    _weaponDamageTypeSet.clear();
    if (!row) return;
    const auto* skillHolder = SkillHolderConfig::Instance->Get(row->SkillHolder);
    const auto* container = SkillContainerConfig::Instance->Get(skillHolder->SkillContainerName.at(0));
    AddToWeaponDamageTypeSet(container->Skill);
    AddToWeaponDamageTypeSet(container->AccumlateSkill);
}

void SimpleEquipmentManager::SetWeaponSerialize(const std::string& serialize) {
    std::string name = serialize.substr(0, serialize.find('^'));
    SetWeaponRow(name.empty() ? nullptr : WeaponConfig::Instance->Get(name));
}

void SimpleEquipmentManager::AddToWeaponDamageTypeSet(const std::vector<std::string>& skill) {
    for (const std::string& id : skill) {
        for (int type : SkillConfig::Instance->Get(id)->DamageType) _weaponDamageTypeSet.insert(type);
    }
}

void SimpleEquipmentManager::AddCardNumDic(const CardConfigRow* row) {
    const CardConfigRow* owner = ConfigHelper::IsExtraCard(row->ID);
    cardNumDic[owner ? owner : row]++;
}

int SimpleEquipmentManager::GetCardNum(const CardConfigRow* cardRow) const {
    auto count = cardNumDic.find(cardRow);
    return count == cardNumDic.end() ? 0 : count->second;
}

EquipmentManager::ComboSet SimpleEquipmentManager::RefreshComboList() {
    cardComboList.clear();
    EquipmentManager::ComboSet examined;
    for (auto& [card, count] : cardNumDic) {
        const CardConfigRow* owner = ConfigHelper::IsExtraCard(card->ID);
        for (const CardComboConfigRow* combo :
             ConfigHelper::GetCardComboRowList(owner ? owner->ID : card->ID)) {
            if (!examined.insert(combo).second) continue;
            if (EquipmentManager::CheckCardComboCardConfig(*combo, *this) &&
                EquipmentManager::CheckCardComboWeaponAndDamageType(*combo, *this)) {
                cardComboList.push_back(combo);
            }
        }
    }
    return examined;
}

bool SimpleEquipmentManager::HaveCardCombo(const CardComboConfigRow* cardComboRow) const {
    return Utils::ArrayContain(cardComboList, cardComboRow);
}

}  // namespace vobrk
