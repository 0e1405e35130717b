#pragma once
#include "engine/base/FP.h"

namespace vobrk {

// The mathematics of the simulation under the name that game code uses.
class LvMath : FP {
public:
    using FP::Abs, FP::Sign, FP::Floor, FP::Ceiling, FP::Round, FP::RoundTraditional, FP::Sqrt;
    using FP::Max, FP::Min;
    using FP::Pi, FP::PiOver2, FP::Epsilon, FP::Deg2Rad, FP::Rad2Deg;
    using FP::Sin, FP::Cos, FP::Tan, FP::Asin, FP::Acos, FP::Atan, FP::Atan2;

    static constexpr FP Max(FP a, FP b, FP c) { return Max(Max(a, b), c); }
    // With min > max the result is min.
    static constexpr FP Clamp(FP value, FP min, FP max) { return Max(Min(value, max), min); }
    static constexpr FP Lerp(FP a, FP b, FP t) { return a + (b - a) * t; }
    static constexpr FP Distance(FP a, FP b) { return Abs(a - b); }
};

}  // namespace vobrk
