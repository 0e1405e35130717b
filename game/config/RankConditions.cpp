#include "game/config/RankConditions.h"

#include <algorithm>
#include <numeric>

#include "engine/base/Log.h"

namespace vobrk {

namespace {

using Hero = RankProgress::Hero;

// Whether the player has reached the level in at least one of the modes.
bool HasGotTo(const NewHunterItemConfigRow& row, const std::map<int, int>& levels) {
    for (size_t i = 0; i < std::min(row.TotalGameType.size(), row.Level.size()); i++) {
        const auto level = levels.find(row.TotalGameType[i]);
        if ((level == levels.end() ? 0 : level->second) >= row.Level[i]) return true;
    }
    return false;
}

// `place` is the place of a hero in the list; -1 means any hero.
bool HasHero(const std::vector<Hero>& heroes, int place, int Hero::*value, int least) {
    if (place == -1) return std::ranges::any_of(heroes, [=](auto& hero) { return hero.*value >= least; });
    return place >= 0 && place < std::ssize(heroes) && heroes[static_cast<size_t>(place)].*value >= least;
}

int ExtraSkins(const std::vector<Hero>& heroes) {
    return std::accumulate(heroes.begin(), heroes.end(), 0,
                           [](int sum, const Hero& hero) { return sum + std::max(0, hero.skins - 1); });
}

}  // namespace

bool IsMet(const NewHunterItemConfigRow& row, const RankProgress& progress) {
    const std::vector<Hero>& heroes = progress.heroes;
    switch (row.CheckType) {
        case 0:
            return HasGotTo(row, progress.levels);
        case 1:
            return HasHero(heroes, row.RoleType, &Hero::stars, row.StarLevel);
        case 2:
            return HasHero(heroes, row.RoleType2, &Hero::talents, row.TalentLevel);
        case 3:
            return progress.bounties >= row.TotalEveryDayMissionFinishNum;
        case 4:
            return progress.draws >= row.TotalGetCardNum;
        case 5:
            return progress.astrolabe >= row.AstrolabeLevel;
        case 6:
            return std::ranges::count_if(heroes, [](auto& hero) { return hero.stars >= 0; }) >=
                   row.OwnRoleNum;
        case 7:
            return progress.hasEditedDeck;
        case 8:
            return ExtraSkins(heroes) >= row.AtLeastSkinNum;
        default:
            Log::Error("IsNewHunterItemFinish {0} 没有CheckType类型：{1}", row.ID, row.CheckType);
            return false;
    }
}

bool IsReached(const NewHunterConfigRow& rank, const RankProgress& progress) {
    return std::ranges::all_of(rank.NewHunterItemConfig, [&](const std::string& condition) {
        return IsMet(*NewHunterItemConfig::Instance->Get(condition), progress);
    });
}

}  // namespace vobrk
