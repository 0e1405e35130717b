#pragma once
#include "engine/base/LvVector2.h"

namespace vobrk {

// How simulated motion eases from start to end while `value` goes from 0 to 1. The
// order of the operations is part of the result.
class LvEaseFunctions {
public:
    static constexpr FP EasingValue =
        FP::FromRaw(7308230656);  // how far EaseOutBack overshoots, about 1.70158

    // Position is FP or LvVector2.
    template <class Position>
    static constexpr Position EaseOutQuad(Position start, Position end, FP value) {
        return (-(end - start)) * value * (value - FP::Two) + start;
    }
    template <class Position>
    static constexpr Position EaseOutBack(Position start, Position end, FP value) {
        const FP left = value - FP::One;
        return (end - start) * (left * left * ((EasingValue + FP::One) * left + EasingValue) + FP::One) +
               start;
    }
};

}  // namespace vobrk
