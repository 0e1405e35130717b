#pragma once
#include "engine/ui/Elements.h"

namespace vobrk {

struct SkillConfigRow;
struct WeaponConfigRow;

// What a weapon can do, in four rows: damage, speed, critical hits, magazine. Arrows say whether it is better
// or worse than the carried one, if there is one. Its layout is "^^WeaponStats.prefab".
//     Group<WeaponStats> weaponStats{*this, "weaponStats"};
struct WeaponStats : Elements {
    struct Stat : Elements {
        EL(Label, NumText);
        EL(Image, UpDownImage);
    };
    Numbered<Stat> WeaponItem{*this, "WeaponItem", 4};

    void Show(const WeaponConfigRow& weapon, const WeaponConfigRow* carried);
};

bool IsAccumlateWeapon(const WeaponConfigRow& weapon);              // its button can be held for a harder hit
const SkillConfigRow* FirstSkillOf(const WeaponConfigRow& weapon);  // of its attack; may be none

}  // namespace vobrk
