#pragma once
#include <algorithm>

#include "game/config/Heroes.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Talents.h"

// What players can raise with attribute points: health, shield, attack, speed and dodging. The values are in
// the steps that players see.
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
inline constexpr int Highest = 9;  // then it takes no more points

// The key of PropertyStrengthenConfig that a hero's record uses for a point.
inline int PointOf(std::string_view hero, int attribute) {
    return 10000 * (Heroes::characterNameIndexDic.find(hero)->second + 1) + attribute;
}
// The attribute that such a key raises; -1: it doesn't belong to this hero.
inline int Of(std::string_view hero, int point) {
    const int attribute = point - PointOf(hero, 0);
    const bool isOne = attribute >= 0 && attribute < std::ssize(All);
    return isOne && PropertyStrengthenConfig::Instance->ContainsKey(point) ? attribute : -1;
}

}  // namespace vobrk::HeroAttributes
