#pragma once
#include "service/Service.h"

namespace vobrk {

// Ranks once came by themselves with experience, and opened things in another order. An account from that
// time keeps its rank and all that was open to it. A letter brings it the boxes that its ranks have today. To
// be called within a step of the service.
void KeepEarlierRank(Service& service, const std::string& uid);

}  // namespace vobrk
