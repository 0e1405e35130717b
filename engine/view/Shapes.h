#pragma once
#include <cmath>

#include "engine/base/Affine.h"

namespace vobrk {

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    bool operator==(const Color&) const = default;
    Color operator*(Color other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    bool operator==(const Rect&) const = default;
    bool Contains(Vector2 point) const {
        return point.x >= x && point.y >= y && point.x < x + width && point.y < y + height;
    }
};

// The upright box around where `box` lands.
inline Rect operator*(const Affine& place, const Rect& box) {
    Vector2 middle = place * Vector2{box.x + box.width / 2, box.y + box.height / 2};
    Vector2 right = place.right * box.width, up = place.up * box.height;
    Vector2 whole{std::abs(right.x) + std::abs(up.x), std::abs(right.y) + std::abs(up.y)};
    return {middle.x - whole.x / 2, middle.y - whole.y / 2, whole.x, whole.y};
}

}  // namespace vobrk
