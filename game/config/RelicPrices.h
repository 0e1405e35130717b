#pragma once
#include <functional>
#include <optional>
#include <vector>

namespace vobrk {

struct BaseSettingConfigRow;
struct RelicsUpgradeConfigRow;

// What it costs to raise a relic. Panels show it, and the service takes it.
namespace RelicPrices {

constexpr int diamonds = 0;
constexpr int mostStars = 6, starsToAwake = 5;  // the last star is called the awakening

struct Cost {
    int material, num;
    bool operator==(const Cost&) const = default;
};
using Costs = std::vector<Cost>;
using Balances = std::function<int(int material)>;

// The price of the level after this one. Empty if there is none.
Costs OfLevel(const RelicsUpgradeConfigRow& row, int level);

// Upgrade materials are made from two others each. Null if this one can't be made.
const BaseSettingConfigRow* RecipeOf(int material);
Costs IngredientsOf(int material, int num);

// What a price really uses up: if something is missing, it is made first, if necessary from ingredients that
// are made, too. Each made material is listed before its ingredients, with the number that the player had of
// it. Returns nothing if something is missing and can't be made.
std::optional<Costs> WithMaking(const Costs& costs, const Balances& have);

}  // namespace RelicPrices

}  // namespace vobrk
