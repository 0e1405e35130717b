#pragma once
#include "service/Service.h"

namespace vobrk {

// Ranks once came by themselves with experience, and opened things in another order. An account from that
// time keeps its rank and all that was open to it, and gets by letter the boxes that its ranks hold now.
// Within a step of the service.
void KeepEarlierRank(Service& service, const std::string& uid);

}  // namespace vobrk
