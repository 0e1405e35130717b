#include "game/ui/goods/WeaponStats.h"

#include <cmath>
#include <optional>

#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Skills.h"
#include "game/config/tables/Weapons.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIColors.h"

namespace vobrk {

namespace {

struct Figure {
    std::string text;
    Color tint;
    std::optional<int> better;  // the higher the better; empty: can't be compared
};

template <class Table>
const typename Table::Row* FindFirst(const std::vector<std::string>& keys) {
    return keys.empty() ? nullptr : Table::Instance->TryGet(keys[0]);
}

const SkillContainerConfigRow* AttackOf(const WeaponConfigRow& weapon) {
    const auto* holder = SkillHolderConfig::Instance->TryGet(weapon.SkillHolder);
    return holder ? FindFirst<SkillContainerConfig>(holder->SkillContainerName) : nullptr;
}

// White up to `low`, `middle` up to `high`, `top` beyond.
Color Tint(float value, float low, float high, int middle, int top) {
    return value <= low ? Color() : Utils::Int2Color(value <= high ? middle : top);
}

std::vector<Figure> ValuesOf(const WeaponConfigRow& weapon) {
    const std::string none = Utils::GetTranslationSafely("无");
    std::vector<Figure> values(4, {none, {}, {}});
    const SkillContainerConfigRow* attack = AttackOf(weapon);
    if (!attack) return values;
    const SkillConfigRow* skill = FirstSkillOf(weapon);
    if (skill && skill->Damage.size() > 2) {
        const int most = skill->Damage[2];
        values[0] = {Text("{0}-{1}", skill->Damage[1], most), Tint(most, 10, 20, 0xFFDB80, 0xFFB600), most};
    }
    if (const auto* condition = FindFirst<SkillConditionConfig>(attack->SkillConditionName)) {
        const int interval = condition->AttackInterval;
        const char* speed = interval <= 300 ? "快" : interval <= 600 ? "中" : "慢";
        values[1] = {Utils::GetTranslationSafely(speed), Tint(interval, 300, 600, 0x83BDE6, 0x067ACC),
                     -interval};
    }
    if (skill) {
        const float percent = static_cast<float>(skill->CriticalChance) / 10;
        values[2] = {Text("{0}%", std::lrint(percent)), Tint(percent, 10, 20, 0xF2926D, 0xE63411),
                     skill->CriticalChance};
    }
    for (const std::string& key : attack->SkillConditionName) {
        const auto* condition = SkillConditionConfig::Instance->TryGet(key);
        if (!condition || condition->ClassName != "BulletNumSkillCondition") continue;
        const int bullets = condition->ClipCapacity;
        values[3] = {std::to_string(bullets), Tint(bullets, 10, 20, 0x7FC09E, 0x018F74), bullets};
        break;
    }
    return values;
}

}  // namespace

void WeaponStats::Show(const WeaponConfigRow& weapon, const WeaponConfigRow* carried) {
    const std::vector<Figure> values = ValuesOf(weapon);
    const std::vector<Figure> others = carried ? ValuesOf(*carried) : std::vector<Figure>(4);
    for (int i = 0; i < WeaponItem.Count(); i++) {
        const auto &now = values[i].better, &before = others[i].better;
        WeaponItem[i].NumText->text = values[i].text;
        WeaponItem[i].NumText->textColor = values[i].tint;
        WeaponItem[i].NumText->style.outlineColor = Utils::EdgeOf(values[i].tint);
        const bool isSame = !now || !before || *now == *before;
        WeaponItem[i].UpDownImage->SetActive(carried);
        WeaponItem[i].UpDownImage->SetSprite(isSame           ? "Signs/same"
                                             : *now > *before ? "Signs/rise"
                                                              : "Signs/fall");
    }
}

const SkillConfigRow* FirstSkillOf(const WeaponConfigRow& weapon) {
    const SkillContainerConfigRow* attack = AttackOf(weapon);
    if (!attack) return nullptr;
    return FindFirst<SkillConfig>(attack->Skill.empty() ? attack->AccumlateSkill : attack->Skill);
}

bool IsAccumlateWeapon(const WeaponConfigRow& weapon) {
    const SkillContainerConfigRow* attack = AttackOf(weapon);
    return attack && !attack->AccumlateSkill.empty();
}

}  // namespace vobrk
