#pragma once
#include <set>
#include <string>

#include "game/protocol/messages/SettlementMessages.h"

namespace vobrk {

// Runs that the program `runs` really plays, settled as a client would.
class PlayedRuns {
public:
    explicit PlayedRuns(int seed) : seed(seed) {}

    struct Way {
        std::string name;     // of LongBigMapConfig
        std::string account;  // new or grown: what the hero brings
        std::string hero;
    };
    // `skill`: how many of a hundred runs are played with care.
    C2S_Count Play(const Way& way, int skill);

private:
    int seed;
};

}  // namespace vobrk
