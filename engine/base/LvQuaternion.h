#pragma once
#include "engine/base/FP.h"

namespace vobrk {

// A rotation for the view; the simulation itself uses angles.
struct LvQuaternion {
    FP x, y, z, w = 1;

    static const LvQuaternion identity;
    // Degrees about each axis.
    static LvQuaternion Euler(FP x, FP y, FP z);
};

inline constexpr LvQuaternion LvQuaternion::identity = {};

}  // namespace vobrk
