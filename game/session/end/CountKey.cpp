#include "game/session/end/CountKey.h"

#include <algorithm>

#include "game/battle/BattleState.h"
#include "game/config/Modes.h"
#include "game/config/RunKind.h"
#include "game/core/SceneName.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

namespace {

const char* ChainRank(int scenes) {
    if (scenes == 0) return "e";
    if (Run().enterSceneName.size() < 5) return "d";
    if (scenes < 5) return "c";
    if (!SceneName::IsBoss()) return "b";
    return battleState->isGameOver ? "a" : "s";
}

const char* LongMapRank() {
    const RoomState& run = Run();
    int rank = battleState->isGameOver ? 6 : 7;
    if (run.specialMapInt == 0) {
        const size_t half = run.difficulty == 0 ? 2 : 3;
        rank = 2 * static_cast<int>(run.specialMapIntArray.size()) - 2 + (run.enterSceneName.size() >= half);
    }
    return longRunRanks[std::clamp<int>(rank, 0, std::size(longRunRanks) - 1)];
}

}  // namespace

std::string CountKey(int scenes) {
    const RoomState& run = Run();
    const bool isChain = run.gameType == 0;
    const std::string rewards = RunKind{.gameType = run.gameType,
                                        .difficulty = run.difficulty,
                                        .chapterDifficulty = run.chapterDifficulty,
                                        .lightFactors = static_cast<int>(run.lightFactor.size()),
                                        .map = isChain ? run.bigMapName : run.specialMapRow}
                                    .Rewards();
    if (isChain) return rewards + ChainRank(scenes);
    if (!*InfoOf(run.gameType).countKey) return rewards + LongMapRank();
    if (run.gameType == GameType::SkyBattle && scenes == 1) scenes = 5;  // it has only one, which wins it
    return rewards.ends_with('-') ? rewards + std::to_string(scenes) : rewards;
}

}  // namespace vobrk
