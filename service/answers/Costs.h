#pragma once
#include "game/protocol/messages/SettlementMessages.h"
#include "service/Service.h"

namespace vobrk {

// Takes what a run has cost its player; each cost once, however often it comes. Within a step of the service.
void TakeCosts(Service& service, const std::string& uid, const C2S_ResendCount& costs);

}  // namespace vobrk
