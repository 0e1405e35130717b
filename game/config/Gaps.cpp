#include "game/config/Gaps.h"

#include "engine/base/Text.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/Tasks.h"

namespace vobrk {

std::vector<std::string> FindGaps() {
    std::vector<std::string> gaps;
    auto expect = [&](const auto& table, const std::string& pet, int number) {
        const std::string key = pet + std::to_string(number);
        if (!table.ContainsKey(key)) gaps.push_back(Text("{0}.txt: has no row \"{1}\"", table.Name, key));
    };
    for (auto& pet : PetConfig::Instance->rowList()) {
        constexpr int firstStar = 101, lastStar = 104;
        for (int level = 1; level <= pet.TallestLevel; level++) {
            expect(*PetAdditionConfig::Instance, pet.ID, level);
            if (level < pet.TallestLevel) expect(*PetLevelConfig::Instance, pet.ID, level);
        }
        for (int star = firstStar; star <= lastStar; star++)
            expect(*PetStarLevelConfig::Instance, pet.ID, star);
    }
    for (auto& task : DailyTaskConfig::Instance->rowList()) {
        constexpr int kinds = 3;
        if (task.Bounty < 0 || task.Bounty > kinds)
            gaps.push_back(Text("DailyTaskConfig.txt: {0}: there is no Bounty {1}", task.ID, task.Bounty));
        if (task.MostInRun < 1)
            gaps.push_back(Text("DailyTaskConfig.txt: {0}: no run could count it: MostInRun", task.ID));
    }
    return gaps;
}

}  // namespace vobrk
