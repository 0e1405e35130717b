#pragma once
#include "game/battle/pack/EquipmentManager.h"

namespace vobrk {

// A weapon and cards that nobody holds: panels show which combos they would give.
class SimpleEquipmentManager : public IEquipmentManager {
public:
    const WeaponConfigRow* weaponRow() const override { return _weaponRow; }
    void SetWeaponRow(const WeaponConfigRow* row);
    void SetWeaponSerialize(const std::string& serialize);
    const OrderedSet<int>* weaponDamageTypeSet() const override { return &_weaponDamageTypeSet; }
    void AddToWeaponDamageTypeSet(const std::vector<std::string>& skill);

    OrderedMap<const CardConfigRow*, int> cardNumDic;
    void AddCardNumDic(const CardConfigRow* row);
    int GetCardNum(const CardConfigRow* cardRow) const override;

    std::vector<const CardComboConfigRow*> cardComboList;  // after RefreshComboList: what they give
    EquipmentManager::ComboSet RefreshComboList();         // returns all combos that need one of the cards
    bool HaveCardCombo(const CardComboConfigRow* cardComboRow) const override;

private:
    const WeaponConfigRow* _weaponRow = nullptr;
    OrderedSet<int> _weaponDamageTypeSet;
};

}  // namespace vobrk
