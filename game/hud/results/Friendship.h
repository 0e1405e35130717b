#pragma once

namespace vobrk {

struct LvPlayerInfo;

// Asking those one has played with to become friends, from a run's results.
namespace Friendship {

bool CanAsk(const LvPlayerInfo& player);
void Ask(const LvPlayerInfo& player);

}  // namespace Friendship

}  // namespace vobrk
