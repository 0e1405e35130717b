#pragma once
#include <map>
#include <string>
#include <vector>

#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "service/kit/BegunRun.h"

namespace vobrk {

// Runs that the program `runs` really plays with an account as it is, settled as a client would.
class PlayedRuns {
public:
    explicit PlayedRuns(int seed) : seed(seed) {}

    struct Story {
        int rooms = 0, leaders = 0;
        bool isWon = false;
        std::vector<C2S_DailyTask> tasks, achievements;
    };

    // `careful`: how many of a hundred runs are played with care. Chapters count from 0. Of the later ones a
    // dozen of each kind are played, and then told again.
    C2S_Count Play(int chapter, bool isFirst, int careful, const S2C_Login& account);
    static BegunRun Begun(int chapter, const std::string& uid, int64_t time);

private:
    int seed;
    std::map<std::pair<int, bool>, std::vector<Story>> known;  // by chapter and care
};

}  // namespace vobrk
