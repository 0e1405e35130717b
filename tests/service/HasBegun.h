#pragma once
#include <algorithm>
#include <cstdlib>

#include "game/protocol/messages/SettlementMessages.h"
#include "service/kit/BegunRun.h"

namespace vobrk {

// Makes the service believe that it has seen this run begin: paid, and just long enough ago. `earlier` moves
// the beginning further back.
inline void HasBegun(Service& service, const C2S_Count& run, const std::vector<std::string>& players,
                     int64_t earlier = 0) {
    constexpr int64_t day = 86'400'000;
    const std::string row = run.passCountConfig, told = run.gameTypeOtherMessage;
    BegunRuns::Note(service, run.roomId,
                    {.players = players,
                     .leader = players.at(0),
                     .time = service.Now() - std::clamp<int64_t>(std::atoll(told.c_str()), 0, day) - earlier,
                     .gameType = run.gameType,
                     .rewards = row.substr(0, row.rfind('-') + 1)});
}

}  // namespace vobrk
