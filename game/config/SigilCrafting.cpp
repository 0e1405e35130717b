#include "game/config/SigilCrafting.h"

#include <algorithm>

#include "game/config/tables/Pets.h"

namespace vobrk {

namespace {

// Null if nothing can be made from this sigil.
const PetSigilConfigRow* RecipeOf(int id) {
    const auto* row = PetSigilConfig::Instance->TryGet(id);
    return row && row->ForgeNum > 0 && PetSigilConfig::Instance->ContainsKey(row->ForgeTarget) ? row
                                                                                               : nullptr;
}

}  // namespace

SigilCrafting::SigilCrafting(std::map<int, int> sigils) {
    auto add = [&](int id, int num) {
        sigils[id] += num;
        auto known = std::ranges::find(change, id, &std::pair<int, int>::first);
        known == change.end() ? void(change.emplace_back(id, num)) : void(known->second += num);
    };
    // Each pass makes the next rarity. The number of passes is limited, since rows by mistake could make each
    // other in a circle.
    bool isMade = true;
    for (size_t pass = 0; isMade && pass < PetSigilConfig::Instance->rowList().size(); pass++) {
        isMade = false;
        for (auto [id, count] : std::map(sigils)) {
            const auto* recipe = RecipeOf(id);
            const int made = recipe ? count / recipe->ForgeNum : 0;
            if (made == 0) continue;
            isMade = true;
            if (std::ranges::count(used, id) == 0) used.push_back(id);
            add(id, -made * recipe->ForgeNum);
            add(recipe->ForgeTarget, made);
        }
    }
    std::erase_if(change, [](auto& one) { return one.second == 0; });
}

}  // namespace vobrk
