#pragma once
#include <cmath>

#include "engine/base/Vector2.h"

namespace vobrk {

// Where the points of one space land in another: its two axes and its origin there.
struct Affine {
    Vector2 right{1, 0};
    Vector2 up{0, 1};
    Vector2 origin;

    static Affine Of(Vector2 place, float degrees, Vector2 scale = {1, 1}) {
        if (degrees == 0) return {{scale.x, 0}, {0, scale.y}, place};
        float angle = degrees * 0.017453293f, c = std::cos(angle), s = std::sin(angle);
        return {{c * scale.x, s * scale.x}, {-s * scale.y, c * scale.y}, place};
    }
    Vector2 Turn(Vector2 way) const { return right * way.x + up * way.y; }
    Vector2 operator*(Vector2 point) const { return Turn(point) + origin; }
    Affine operator*(const Affine& inner) const {
        return {Turn(inner.right), Turn(inner.up), *this * inner.origin};
    }
    Affine Inverse() const {
        float size = right.x * up.y - right.y * up.x;
        if (size == 0) return {{0, 0}, {0, 0}, {0, 0}};
        Affine back{{up.y / size, -right.y / size}, {-up.x / size, right.x / size}, {0, 0}};
        back.origin = back.Turn(origin) * -1;
        return back;
    }
};

}  // namespace vobrk
