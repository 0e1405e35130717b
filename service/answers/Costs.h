#pragma once
#include "game/protocol/messages/SettlementMessages.h"
#include "service/kit/BegunRun.h"

namespace vobrk {

// Takes what a run has cost its player; each cost once, however often it comes. Within a step of the service.
void TakeCosts(Service& service, const std::string& uid, const C2S_ResendCount& costs);

// Takes everything that the run costs by what the service knows about it, whether or not its player reports
// it. Returns whether there was enough to begin it.
bool PayFor(Service& service, const std::string& uid, const BegunRun& begun, const C2S_Count& run);

}  // namespace vobrk
