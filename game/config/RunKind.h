#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/config/UnlockItem.h"

namespace vobrk {

// How a run begins: from that follow what it costs and what it can earn, for the game that tells its player
// and for the service that takes and gives it.
struct RunKind {
    int gameType = 0, difficulty = 0, chapterDifficulty = 0;
    int lightFactors = 0;  // how many were chosen
    std::string map = {};  // of a long run a key of LongBigMapConfig, of a chain its big map

    // How the rows of CountConfig begin that it can end in. Behind a '-' each run has an ending of its own.
    std::string Rewards() const;
    // By which whoever leads the run has its chapter; none: everybody has it.
    std::optional<UnlockItem> Chapter() const;
    // Of each map that a long run leads over.
    std::vector<int> Vitality() const;
};

// What a row gives in diamonds. Those of the drama are for all its waves, and for a part of them a part: the
// settlement tells how many (gameTypeOtherMessage).
struct CountConfigRow;
inline constexpr int wavesOfDrama = 17;
int DiamondsOf(const CountConfigRow& row, const std::string& told);

// How far a long run has come that ends in the row with this behind the '-'. They stand in their order.
inline constexpr const char* longRunRanks[] = {"e", "d", "c", "b", "a", "s", "ss", "sss"};

}  // namespace vobrk
