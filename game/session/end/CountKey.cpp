#include "game/session/end/CountKey.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/battle/BattleState.h"
#include "game/config/Modes.h"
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
    const int mode = Run().gameType;
    if (mode == 0) return ChainKey(scenes);
    std::string key = InfoOf(mode).countKey;
    if (key.empty()) return LongMapKey();
    if (mode == GameType::SZBattle) key += Text("{0}-", Run().difficulty);
    if (mode == GameType::SkyBattle && scenes == 1) scenes = 5;  // it has but one, and is won with it
    return key.ends_with('-') ? key + std::to_string(scenes) : key;
}

}  // namespace vobrk
