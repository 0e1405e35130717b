#pragma once
#include "engine/base/LvVector2.h"

namespace vobrk {

// How long the way on foot is at least. It only goes round walls that have been there since the scene began,
// since gates may have closed behind somebody. If no way leads there, it is the straight distance.
FP WayOnFoot(const LvVector2& from, const LvVector2& to);

}  // namespace vobrk
