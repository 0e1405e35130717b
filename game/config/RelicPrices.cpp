#include "game/config/RelicPrices.h"

#include <algorithm>
#include <map>

#include "game/config/tables/Relics.h"
#include "game/config/tables/Settings.h"

namespace vobrk::RelicPrices {

namespace {

// The balances that are left while a price is put together.
class Purse {
public:
    explicit Purse(const Balances& have) : have(have) {}
    int Take(int material, int num) {
        const int taken = std::min(Left(material), num);
        Left(material) -= taken;
        return taken;
    }

private:
    int& Left(int material) {
        const auto [found, isNew] = left.try_emplace(material);
        if (isNew) found->second = std::max(0, have(material));
        return found->second;
    }
    const Balances& have;
    std::map<int, int> left;
};

// Makes this many missing pieces of a material, and adds everything that this uses up to `taken`.
bool Make(int material, int num, Purse& purse, Costs& taken) {
    const Costs ingredients = IngredientsOf(material, num);
    if (ingredients.empty()) return false;
    Costs missing;
    for (const Cost& cost : ingredients) {
        const int there = purse.Take(cost.material, cost.num);
        taken.push_back({cost.material, there});
        if (there < cost.num) missing.push_back({cost.material, cost.num - there});
    }
    return std::ranges::all_of(missing, [&](const Cost& cost) {
        taken.push_back({cost.material, 0});
        return Make(cost.material, cost.num, purse, taken);
    });
}

}  // namespace

Costs OfLevel(const RelicsUpgradeConfigRow& row, int level) {
    Costs costs;
    const auto place = static_cast<size_t>(level);
    if (level < 0 || place >= row.Type1.size()) return costs;
    for (auto [types, nums] :
         {std::pair{&row.Type1, &row.Num}, {&row.Type2, &row.Num2}, {&row.Type3, &row.Num3}}) {
        if (place < types->size() && place < nums->size() && types->at(place) != -1 && nums->at(place) > 0)
            costs.push_back({types->at(place), nums->at(place)});
    }
    return costs;
}

const BaseSettingConfigRow* RecipeOf(int material) {
    constexpr int second = 5006, third = 5007;
    const char* name = material == second  ? "RelicsUpgradeMaterial1to2"
                       : material == third ? "RelicsUpgradeMaterial2to3"
                                           : "";
    return BaseSettingConfig::Instance->TryGet(name);
}

Costs IngredientsOf(int material, int num) {
    Costs costs;
    const auto* recipe = RecipeOf(material);
    for (size_t i = 0; recipe && i < std::min(recipe->Value3.size(), recipe->Value4.size()); i++)
        costs.push_back({recipe->Value3[i], recipe->Value4[i] * num});
    return costs;
}

std::optional<Costs> WithMaking(const Costs& costs, const Balances& have) {
    Purse purse(have);
    std::vector<int> there;
    for (const Cost& cost : costs) there.push_back(purse.Take(cost.material, cost.num));
    Costs taken;
    for (size_t i = 0; i < costs.size(); i++) {
        taken.push_back({costs[i].material, there[i]});
        const int missing = costs[i].num - there[i];
        if (missing > 0 && !Make(costs[i].material, missing, purse, taken)) return std::nullopt;
    }
    return taken;
}

}  // namespace vobrk::RelicPrices
