#pragma once
#include "game/protocol/messages/SettlementMessages.h"
#include "service/kit/BegunRun.h"

namespace vobrk {

// Leaves only tasks and achievements that such a run can count. Some belong to a mode, a chapter, a hero or
// to players who are alone, and a changed client could name them after any run. Without `begun` nobody has
// seen the run begin; then it counts as an easy one.
void DropMisplaced(C2S_Count& run, const BegunRun* begun);

}  // namespace vobrk
