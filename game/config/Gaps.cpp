#include "game/config/Gaps.h"

#include "engine/base/Text.h"
#include "game/config/Modes.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/Tasks.h"

namespace vobrk {

namespace {

// Tasks and achievements that no run could count.
template <class Table>
void FindPlaces(std::vector<std::string>& gaps) {
    constexpr int chapters = 4, tiers = 3;
    for (auto& row : Table::Instance->rowList()) {
        auto expect = [&](bool isThere, const char* column) {
            if (!isThere)
                gaps.push_back(Text("{0}.txt: {1}: no run could count it: {2}", Table::Name, row.ID, column));
        };
        expect(row.MostInRun > 0, "MostInRun");
        for (int mode : row.GameType) expect(InfoOf(mode).type == mode, "GameType");
        expect(row.Chapter >= 0 && row.Chapter <= chapters, "Chapter");
        expect(row.Chapter == 0 || row.GameType.empty(), "Chapter besides GameType");
        if constexpr (requires { row.Tier; })
            expect(row.Tier >= 0 && row.Tier <= (row.Chapter > 1 ? tiers : 0), "Tier");
    }
}

}  // namespace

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
    }
    FindPlaces<DailyTaskConfig>(gaps);
    FindPlaces<AchievementConfig>(gaps);
    return gaps;
}

}  // namespace vobrk
