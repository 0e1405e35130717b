#pragma once
#include <map>
#include <string>
#include <vector>

#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "service/kit/BegunRun.h"

namespace vobrk {

// Lets the program `runs` play runs with an account as it is now, and makes the results that a client would
// send.
class PlayedRuns {
public:
    explicit PlayedRuns(int seed) : seed(seed) {}

    struct Story {
        int rooms = 0, leaders = 0;
        bool isWon = false;
        std::vector<C2S_DailyTask> tasks, achievements;
    };

    // `careful`: how many of a hundred runs are played with care. Chapters count from 0. In later chapters
    // only a dozen runs of each kind are played; after that their results are used again.
    C2S_Count Play(int chapter, bool isFirst, int careful, const S2C_Login& account);
    static BegunRun Begun(int chapter, const std::string& uid, int64_t time);

private:
    int seed;
    std::map<std::pair<int, bool>, std::vector<Story>> known;  // by chapter and care
};

}  // namespace vobrk
