#pragma once
#include <algorithm>

#include "game/config/Heroes.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Talents.h"

// What attribute points raise, in the steps in which players see it: health, shield, attack, speed and
// dodging.
namespace vobrk::HeroAttributes {

struct Attribute {
    int (*value)(const PropertyConfigRow& hero);
    int (*gain)(const PropertyAdditionConfigRow& point);
};
inline constexpr Attribute All[] = {
    {[](auto& hero) { return hero.Strength; }, [](auto& point) { return point.StrengthAdd; }},
    {[](auto& hero) { return hero.Shield; }, [](auto& point) { return point.ShieldAdd; }},
    {[](auto& hero) { return hero.Attack; }, [](auto& point) { return point.AttackAdd; }},
    {[](auto& hero) { return (hero.BaseMoveSpeed - 5500) / 500; },
     [](auto& point) { return point.BaseMoveSpeedAdd / 500; }},
    {[](auto& hero) { return hero.DodgeProbability / 30; },
     [](auto& point) { return point.DodgeProbabilityAdd / 30; }}};
inline constexpr int Highest = 9;  // no points go into one that is there

// The key of PropertyStrengthenConfig by which a hero's record tells a point.
inline int PointOf(std::string_view hero, int attribute) {
    return 10000 * (Heroes::characterNameIndexDic.find(hero)->second + 1) + attribute;
}
// Which attribute such a key raises; -1: none of this hero's.
inline int Of(std::string_view hero, int point) {
    const int attribute = point - PointOf(hero, 0);
    const bool isOne = attribute >= 0 && attribute < std::ssize(All);
    return isOne && PropertyStrengthenConfig::Instance->ContainsKey(point) ? attribute : -1;
}

}  // namespace vobrk::HeroAttributes
