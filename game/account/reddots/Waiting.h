#pragma once
#include <algorithm>
#include <vector>

#include "game/account/UnlockedItems.h"
#include "game/account/UserDataManager.h"
#include "game/core/Collections.h"
#include "game/ui/marks/RedDotManager.h"

namespace vobrk {

// What the conditions of the red marks have in common. They only read the account, and work even before
// all of it has come.
namespace Waiting {

inline bool HasReady(const BaseProtocol::Ints& states) { return Utils::ArrayContain(states, 1); }

// Whether a reward is untaken among those from `from` on and before `to`.
inline bool HasUntaken(const BaseProtocol::Ints& taken, int from, int to) {
    for (int i = std::max(0, from); i < std::min(to, static_cast<int>(taken.size())); i++) {
        if (taken[static_cast<size_t>(i)] == 0) return true;
    }
    return false;
}

inline bool HasFinished(const std::vector<S2C_DailyTaskData>& tasks) {
    return std::ranges::any_of(tasks, [](auto& task) { return task.isFinish && !task.isReceive; });
}

bool HasFreePack(const std::vector<S2C_GiftPackData>& packs);

}  // namespace Waiting

}  // namespace vobrk
