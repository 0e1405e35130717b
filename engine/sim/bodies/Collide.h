#pragma once
#include <array>

#include "engine/sim/bodies/Shape.h"

namespace vobrk {

// Where and how two shapes touch.
struct Manifold {
    struct Point {
        LvVector2 place;
        FP separation;  // negative for an overlap
        int feature;    // tells which of last step's points this is
    };

    LvVector2 normal;  // from the first shape to the second
    int count = 0;
    std::array<Point, 2> points;

    bool IsTouching() const {
        for (int i = 0; i < count; i++) {
            if (points[i].separation <= FP::Zero) return true;
        }
        return false;
    }
};

// Empty when the shapes are further apart than `reach`.
Manifold Collide(const PlacedShape& a, const PlacedShape& b, FP reach = 0);

}  // namespace vobrk
