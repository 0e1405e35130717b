#pragma once
#include <algorithm>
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
    bool Overlaps(const Rect& other) const {
        return x < other.x + other.width && other.x < x + width && y < other.y + other.height &&
               other.y < y + height;
    }
};

// The upright box around where `box` lands.
inline Rect operator*(const Affine& place, const Rect& box) {
    Vector2 corner = place * Vector2{box.x, box.y}, right = place.right * box.width,
            up = place.up * box.height;
    return {corner.x + std::min(right.x, 0.0f) + std::min(up.x, 0.0f),
            corner.y + std::min(right.y, 0.0f) + std::min(up.y, 0.0f), std::abs(right.x) + std::abs(up.x),
            std::abs(right.y) + std::abs(up.y)};
}

}  // namespace vobrk
