#pragma once
#include "game/protocol/messages/SettlementMessages.h"
#include "service/kit/BegunRun.h"

namespace vobrk {

// As if the service had seen this run begin, long enough ago and paid.
inline void HasBegun(Service& service, const C2S_Count& run, const std::vector<std::string>& players) {
    const std::string row = run.passCountConfig;
    BegunRuns::Note(service, run.roomId,
                    {.players = players,
                     .leader = players.at(0),
                     .gameType = run.gameType,
                     .rewards = row.substr(0, row.rfind('-') + 1)});
}

}  // namespace vobrk
