#pragma once
#include <functional>

#include "engine/base/Kept.h"

namespace vobrk {

// The run in the deep dark that was left, for the panels that lead back into it. Filled by the session.
struct DeepDarkSave {
    std::function<bool()> exists = [] { return false; };
    std::function<bool()> goOn = [] { return false; };  // false: it can't be read, or its week is over
    std::function<void()> giveUp = [] {};               // settles it with what it has earned
};
inline Kept<DeepDarkSave> deepDarkSave{Lifetime::Process};

}  // namespace vobrk
