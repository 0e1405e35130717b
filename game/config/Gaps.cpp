#include "game/config/Gaps.h"

#include <algorithm>

#include "engine/assets/Localisation.h"
#include "engine/base/EnumName.h"
#include "engine/base/Text.h"
#include "game/config/Modes.h"
#include "game/config/PetGrowth.h"
#include "game/config/tables/Difficulty.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/RunRewards.h"
#include "game/config/tables/Tasks.h"
#include "game/config/tables/Texts.h"

namespace vobrk {

namespace {

// Finds tasks and achievements that no run could count.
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

// Checks that the rows named in Modes.h exist. A mode with rules is part of a list that shows its name and
// reward.
void FindGapsOfModes(std::vector<std::string>& gaps) {
    for (const ModeInfo& mode : modeInfos) {
        const std::string name(EnumName(mode.type));
        auto expect = [&](bool isThere, const std::string& what) {
            if (!isThere) gaps.push_back(Text("{0}, for the mode {1} of Modes.h", what, name));
        };
        auto expectRow = [&](const auto& table, std::string_view key) {
            expect(key.empty() || table.ContainsKey(key),
                   Text("{0}.txt: has no row \"{1}\"", table.Name, key));
        };
        expectRow(*CommonRuleConfig::Instance, mode.rule);
        expectRow(*AffixationConfig::Instance, mode.affixation);
        if (!*mode.rule) continue;
        expect(std::ranges::any_of(CountConfig::Instance->rowList(),
                                   [&](auto& row) { return row.ID.starts_with(mode.countKey); }),
               Text("CountConfig.txt: has no row that begins with \"{0}\"", mode.countKey));
        const bool hasFoes = mode.type != GameType::ActivityGamePlay;  // there players fight each other
        expect(
            !hasFoes || std::ranges::any_of(LevelConfig::Instance->rowList(),
                                            [&](auto& row) { return row.ID % 100'000 / 1000 == mode.type; }),
            Text("LevelConfig.txt: has no rows from {0} on", mode.type * 1000 + 1));
        for (const char* term : {"Name", "Reward"})
            expect(Localisation::Translate(name + term).has_value(),
                   Text("../texts: there is no \"{0}{1}\"", name, term));
    }
}

}  // namespace

std::vector<std::string> FindGaps() {
    std::vector<std::string> gaps;
    auto expect = [&](const auto& table, const std::string& key) {
        if (!table.ContainsKey(key)) gaps.push_back(Text("{0}.txt: has no row \"{1}\"", table.Name, key));
    };
    for (auto& pet : PetConfig::Instance->rowList()) {
        for (int level = 1; level <= pet.TallestLevel; level++) {
            expect(*PetAdditionConfig::Instance, pet.ID + std::to_string(level));
            if (level < pet.TallestLevel) expect(*PetLevelConfig::Instance, pet.ID + std::to_string(level));
        }
        for (int stars = 1; stars < PetGrowth::mostStars; stars++)
            expect(*PetStarLevelConfig::Instance, PetGrowth::StarKey(pet.ID, stars));
    }
    for (auto& task : DailyTaskConfig::Instance->rowList()) {
        constexpr int kinds = 3;
        if (task.Bounty < 0 || task.Bounty > kinds)
            gaps.push_back(Text("DailyTaskConfig.txt: {0}: there is no Bounty {1}", task.ID, task.Bounty));
    }
    FindPlaces<DailyTaskConfig>(gaps);
    FindPlaces<AchievementConfig>(gaps);
    FindGapsOfModes(gaps);
    return gaps;
}

}  // namespace vobrk
