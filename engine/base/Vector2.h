#pragma once

namespace vobrk {

// A place or size in the view. The simulation has its own, fixed-point ones.
struct Vector2 {
    float x = 0;
    float y = 0;

    bool operator==(const Vector2&) const = default;
    Vector2 operator+(Vector2 other) const { return {x + other.x, y + other.y}; }
    Vector2 operator-(Vector2 other) const { return {x - other.x, y - other.y}; }
    Vector2 operator*(Vector2 other) const { return {x * other.x, y * other.y}; }
    Vector2 operator*(float factor) const { return {x * factor, y * factor}; }
};

}  // namespace vobrk
