#pragma once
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

}  // namespace vobrk
