// Tasks about runs, stages and levels that are over.
#include "game/battle/BattleState.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/GameType.h"
#include "game/config/tables/BigMaps.h"
#include "game/core/Collections.h"
#include "game/core/SceneName.h"
#include "game/level/tasks/BaseDailyTask.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/protocol/records/MySeasonData.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/run/RoomState.h"

namespace vobrk {

namespace {

using Rule = BaseDailyTask::Rule;

bool IsIn(int gameType) { return Run().gameType == gameType; }

// Counts each of these events, no matter who caused it.
template <class... Values, class F>
Rule When(const TypedEvent<Values...>& event, F isCounted) {
    return Counts(
        event, [isCounted](const BaseDailyTask&, const Values&... values) { return isCounted(values...); });
}
Rule Wins(int gameType) {
    return When(CountedEvent::GameFinish, [=](bool isWon) { return isWon && IsIn(gameType); });
}
Rule WinsLongMap(int difficulty) {
    return When(CountedEvent::GameFinish, [=](bool isWon) {
        return isWon && IsIn(GameType::LongMap) && Run().difficulty == difficulty;
    });
}
Rule Plays(std::initializer_list<int> gameTypes) {
    return When(CountedEvent::GameFinish, [types = std::vector(gameTypes)](bool) {
        return Utils::ArrayContain(types, Run().gameType);
    });
}
Rule Levels(int gameType) {
    return When(CountedEvent::LevelPass, [=] { return IsIn(gameType); });
}

bool LongMapStage6Finish() {
    return IsIn(GameType::LongMap) && Run().level == (Run().difficulty == 0 ? 5 : 6);
}

bool FinishSpecialStage() {
    return std::ranges::any_of(
        std::array{"BigMap3", "BigMapGrass3", "BigMapBlood3", "BigMapSea3", "BigMapCastle3", "BigMapSpirit3"},
        [](auto* stage) {
            const auto* row = BigMapConfig::Instance->TryGet(stage);
            return row && Utils::ArrayContain(row->SceneName, SceneName::current());
        });
}

bool SeasonTeamMemberChallengeMap(const BaseDailyTask& task, bool) {
    auto teamOf = [](int player) {
        const auto season = RoomState::Of(Run().seasonDataDic, player);
        return season ? season->seasonTeamID : 0;
    };
    const PropertyHolder* hero = task.Holder();
    const int team = hero ? teamOf(hero->owner->id) : 0;
    return team != 0 && std::ranges::any_of(Run().seasonDataDic, [&](auto& other) {
               return other.first != hero->owner->id && teamOf(other.first) == team;
           });
}

bool PKModeChampion(const BaseDailyTask& task) {
    const PropertyHolder* hero = task.Holder();
    return battleState->curGameMode == GameMode::PKMode && hero && !hero->isDead();
}

const DailyTaskUtil::Add finishDaily{
    {20003, When(CountedEvent::CreateWarpGate, LongMapStage6Finish)},
    {20006, When(CountedEvent::GameFinish, [](bool) { return LockvaneManager::Players().size() >= 2; })},
    {20007, When(CountedEvent::CreateWarpGate, [] { return IsIn(GameType::Tower) && Run().level == 5; })},
    {20011, When(CountedEvent::LevelPass, FinishSpecialStage)},
    {30005, Wins(GameType::LongMap)},
    {30016, Wins(GameType::ActivityGamePlay)},
    {30017, Wins(GameType::SkyBattle)},
    {30030, Levels(GameType::Tower)},
    {30031, Levels(GameType::DeepDark)},
    {30036, WinsLongMap(3)},
    {30037, WinsLongMap(2)},
    {30038, Plays({GameType::Tower, GameType::DeepDark, GameType::IDB})},
    {100001, Plays({GameType::LongMap})},
    {100002, Plays({GameType::SeasonAdventure})},
    {100003, Counts(CountedEvent::GameFinish, SeasonTeamMemberChallengeMap)},
    {100106, Wins(GameType::SeasonAdventure)},
    {100107, Wins(GameType::EchoDream)},
};

const AchievemenetTaskUtil::Add finishAchievements{
    {40004, Counts(CountedEvent::CreateWarpGate, PKModeChampion)},
};

}  // namespace

}  // namespace vobrk
