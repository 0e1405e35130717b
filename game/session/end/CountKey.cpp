#include "game/session/end/CountKey.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/battle/BattleState.h"
#include "game/config/GameType.h"
#include "game/core/SceneName.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

namespace {

const RoomState& Run() { return *RoomCustomDataManager::Instance(); }

std::string ChainKey(int scenes) {
    const std::string& map = Run().bigMapName;
    if (scenes == 0) return map + "-e";
    if (Run().enterSceneName.size() < 5) return map + "-d";
    if (scenes < 5) return map + "-c";
    if (!SceneName::IsBoss()) return map + "-b";
    return map + (battleState->isGameOver ? "-a" : "-s");
}

// 1 to 3, by what the players have taken upon themselves; 0: more than there are tiers for.
int LongMapTier() {
    const RoomState& run = Run();
    if (run.difficulty == 3 && run.chapterDifficulty >= 1 && run.chapterDifficulty <= 3)
        return run.chapterDifficulty;
    const size_t factors = run.lightFactor.size();
    return factors <= 2 ? 1 : factors <= 4 ? 2 : factors <= 6 ? 3 : 0;
}

std::string LongMapKey() {
    static constexpr const char* tiers[3][3] = {
        {"LongMapDifficulty", "LongMapDifficulty2", "LongMapDifficulty3"},
        {"LongMapDifficultyDP", "LongMapDifficulty2DP", "LongMapDifficulty3DP"},
        {"LongMapN4_1", "LongMapN4_2", "LongMapN4_3"}};
    static constexpr const char* ranks[] = {"-e", "-d", "-c", "-b", "-a", "-s", "-ss", "-sss"};
    const RoomState& run = Run();
    std::string map = run.specialMapRow;
    const int tier = LongMapTier();
    if (run.difficulty >= 1 && run.difficulty <= 3 && tier > 0) map = tiers[run.difficulty - 1][tier - 1];

    int rank = battleState->isGameOver ? 6 : 7;
    if (run.specialMapInt == 0) {
        const size_t half = run.difficulty == 0 ? 2 : 3;
        rank = 2 * static_cast<int>(run.specialMapIntArray.size()) - 2 + (run.enterSceneName.size() >= half);
    }
    return map + ranks[std::clamp<int>(rank, 0, std::size(ranks) - 1)];
}

}  // namespace

std::string CountKey(int scenes) {
    switch (Run().gameType) {
        case 0:
            return ChainKey(scenes);
        case GameType::Tower:
            return Text("Tower-{0}", scenes);
        case GameType::SkyBattle:
            return Text("SkyBattle-{0}", scenes == 1 ? 5 : scenes);
        case GameType::DreamDrama:
            return "DreamDrama";
        case GameType::DeepDark:
            return Text("DeepDark-{0}", scenes);
        case GameType::ActivityGamePlay:
            return Text("ActivitySpecial-{0}", scenes);
        case GameType::SZBattle:
            return Text("SZBattle{0}-{1}", Run().difficulty, scenes);
        case GameType::SeasonAdventure:
            return Text("Season-{0}", scenes);
        case GameType::NewTw:
            return "NewTw";
        case GameType::IDB:
            return "IDB";
        case GameType::EchoDream:
            return "EchoDream";
        default:
            return LongMapKey();
    }
}

}  // namespace vobrk
