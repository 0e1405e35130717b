#pragma once
#include "engine/base/FP.h"

namespace vobrk {

// All clients must agree on these to the last bit.
struct PhysicsSettings {
    static constexpr FP Epsilon = FP::FromRaw(0x200);

    // How much larger a tree's leaf boxes are, and how far they reach ahead of a move.
    static constexpr FP AABBExtension = FP::FromRaw(0x199999A0);
    static constexpr FP AABBMultiplier = FP::Two;

    // Touching bodies are left this deep in each other, so that they stay in touch.
    static constexpr FP LinearSlop = FP::FromRaw(0x147AE14);
    // A skin around boxes.
    static constexpr FP PolygonRadius = FP::FromRaw(0x28F5C28);

    static constexpr int VelocityIterations = 8;
    static constexpr int PositionIterations = 3;
    static constexpr FP VelocityThreshold = 1000;  // slower impacts don't bounce
    static constexpr FP Baumgarte =
        FP::FromRaw(0x33333340);  // share of an overlap that one iteration removes
    static constexpr FP MaxLinearCorrection = FP::FromRaw(0x33333340);

    // The furthest that a body gets in one step.
    static constexpr FP MaxTranslation = FP::Two;
    static constexpr FP MaxRotation = FP::PiOver2;
    // Far more than bodies need, and its square still fits into a number.
    static constexpr FP MaxVelocity = 10'000;
};

}  // namespace vobrk
