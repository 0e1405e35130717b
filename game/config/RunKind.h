#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/config/UnlockItem.h"

namespace vobrk {

// How a run begins. This decides what it costs and what it can earn. The client tells the player, and the
// service takes and gives it.
struct RunKind {
    int gameType = 0, difficulty = 0, chapterDifficulty = 0;
    int lightFactors = 0;  // how many factors were chosen
    std::string map = {};  // for a long run a key of LongBigMapConfig, for a chain of scenes its big map

    // The beginning of the ids that this run's rewards have in CountConfig. The rest of the id says how the
    // run ended.
    std::string Rewards() const;
    // What the leader must have unlocked for this chapter. Nothing: everybody can play it.
    std::optional<UnlockItem> Chapter() const;
    // The cost of each map in a long run.
    std::vector<int> Vitality() const;
};

// The diamonds that a row gives. For the dream drama the row gives them for all waves, and a run gets the
// share of the waves that it passed. `told` is the settlement's gameTypeOtherMessage, which says how many.
struct CountConfigRow;
inline constexpr int wavesOfDrama = 17;
int DiamondsOf(const CountConfigRow& row, const std::string& told);

// How the ids end for long runs, from the shortest run to the longest.
inline constexpr const char* longRunRanks[] = {"e", "d", "c", "b", "a", "s", "ss", "sss"};

}  // namespace vobrk
