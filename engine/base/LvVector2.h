#pragma once
#include "engine/base/LvMath.h"

namespace vobrk {

struct LvVector;

// Every position, direction, size and speed of the simulation. Angles turn counter-clockwise, y points up.
struct LvVector2 {
    FP x, y;

    constexpr LvVector2() = default;
    constexpr LvVector2(FP x, FP y) : x(x), y(y) {}
    constexpr explicit LvVector2(FP value) : x(value), y(value) {}

    static const LvVector2 zero, one, right, left, up, down;

    friend constexpr bool operator==(LvVector2, LvVector2) = default;
    friend constexpr LvVector2 operator+(LvVector2 a, LvVector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr LvVector2 operator-(LvVector2 a, LvVector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr LvVector2 operator*(LvVector2 a, FP factor) { return {a.x * factor, a.y * factor}; }
    friend constexpr LvVector2 operator*(FP factor, LvVector2 a) { return a * factor; }
    // One division and two products. To divide each part would give another last bit.
    friend LvVector2 operator/(LvVector2 a, FP divider) { return a * (FP::One / divider); }
    friend LvVector2 operator/(LvVector2 a, LvVector2 b) { return {a.x / b.x, a.y / b.y}; }
    constexpr LvVector2 operator-() const { return {-x, -y}; }
    LvVector2& operator+=(LvVector2 other) { return *this = *this + other; }
    LvVector2& operator-=(LvVector2 other) { return *this = *this - other; }
    LvVector2& operator*=(FP factor) { return *this = *this * factor; }
    LvVector2& operator/=(FP divider) { return *this = *this / divider; }

    static constexpr LvVector2 Scale(LvVector2 a, LvVector2 b) { return {a.x * b.x, a.y * b.y}; }
    static constexpr FP Dot(LvVector2 a, LvVector2 b) { return a.x * b.x + a.y * b.y; }
    static constexpr FP Cross(LvVector2 a, LvVector2 b) { return a.x * b.y - a.y * b.x; }

    static constexpr FP DistanceSquared(LvVector2 a, LvVector2 b) { return (a - b).LengthSquared(); }
    static FP Distance(LvVector2 a, LvVector2 b) { return FP::Sqrt(DistanceSquared(a, b)); }
    constexpr FP LengthSquared() const { return x * x + y * y; }
    FP magnitude() const { return FP::Sqrt(LengthSquared()); }
    LvVector2 normalized() const { return *this / magnitude(); }  // of zero: zero
    void Normalize() { *this = normalized(); }

    static constexpr LvVector2 LerpUnclamped(LvVector2 a, LvVector2 b, FP t) {
        return {LvMath::Lerp(a.x, b.x, t), LvMath::Lerp(a.y, b.y, t)};
    }
    static constexpr LvVector2 Lerp(LvVector2 a, LvVector2 b, FP t) {
        return LerpUnclamped(a, b, LvMath::Clamp(t, FP::Zero, FP::One));
    }
    static constexpr LvVector2 Max(LvVector2 a, LvVector2 b) {
        return {FP::Max(a.x, b.x), FP::Max(a.y, b.y)};
    }
    static constexpr LvVector2 Min(LvVector2 a, LvVector2 b) {
        return {FP::Min(a.x, b.x), FP::Min(a.y, b.y)};
    }
    static constexpr LvVector2 Reflect(LvVector2 vector, LvVector2 normal) {
        const FP dot = Dot(vector, normal);
        return vector - normal * (dot + dot);
    }

    static FP Angle(LvVector2 a, LvVector2 b);         // degrees, unsigned
    static FP SignedRadian(LvVector2 a, LvVector2 b);  // below zero when b lies clockwise of a
    static LvVector2 RotateByPoint(LvVector2 point, LvVector2 center, FP degrees);
    static LvVector2 RotateByOrigin(LvVector2 vector, FP degrees) {
        return RotateByPoint(vector, zero, degrees);
    }

    constexpr LvVector ToLvVector() const;
    // "(1.5, -2.0)", the same everywhere: checksums are made of it.
    std::string ToString() const;
};

inline constexpr LvVector2 LvVector2::zero = {0, 0};
inline constexpr LvVector2 LvVector2::one = {1, 1};
inline constexpr LvVector2 LvVector2::right = {1, 0};
inline constexpr LvVector2 LvVector2::left = {-1, 0};
inline constexpr LvVector2 LvVector2::up = {0, 1};
inline constexpr LvVector2 LvVector2::down = {0, -1};

// For interfaces and tables that hand over three values.
struct LvVector {
    FP x, y, z;

    constexpr LvVector() = default;
    constexpr LvVector(FP x, FP y, FP z) : x(x), y(y), z(z) {}
    constexpr explicit LvVector(FP value) : x(value), y(value), z(value) {}

    static const LvVector zero, one, left, right, up, down, back, forward;

    friend constexpr bool operator==(LvVector, LvVector) = default;
    friend constexpr LvVector operator+(LvVector a, LvVector b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr LvVector operator-(LvVector a, LvVector b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr LvVector operator*(LvVector a, FP factor) {
        return {a.x * factor, a.y * factor, a.z * factor};
    }
    constexpr LvVector operator-() const { return {-x, -y, -z}; }

    static constexpr FP Dot(LvVector a, LvVector b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
    static constexpr LvVector Cross(LvVector a, LvVector b) {
        return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
    }
    static constexpr LvVector Scale(LvVector a, LvVector b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    static constexpr LvVector Min(LvVector a, LvVector b) {
        return {FP::Min(a.x, b.x), FP::Min(a.y, b.y), FP::Min(a.z, b.z)};
    }
    static constexpr LvVector Max(LvVector a, LvVector b) {
        return {FP::Max(a.x, b.x), FP::Max(a.y, b.y), FP::Max(a.z, b.z)};
    }
    constexpr FP sqrMagnitude() const { return Dot(*this, *this); }
    FP magnitude() const { return FP::Sqrt(sqrMagnitude()); }
    LvVector normalized() const { return *this * (FP::One / magnitude()); }
    void Normalize() { *this = normalized(); }
    constexpr bool IsZero() const { return *this == LvVector(); }

    constexpr LvVector2 ToLvVector2() const { return {x, y}; }
    std::string ToString() const;
};

inline constexpr LvVector LvVector::zero = {0, 0, 0};
inline constexpr LvVector LvVector::one = {1, 1, 1};
inline constexpr LvVector LvVector::left = {-1, 0, 0};
inline constexpr LvVector LvVector::right = {1, 0, 0};
inline constexpr LvVector LvVector::up = {0, 1, 0};
inline constexpr LvVector LvVector::down = {0, -1, 0};
inline constexpr LvVector LvVector::back = {0, 0, -1};
inline constexpr LvVector LvVector::forward = {0, 0, 1};

constexpr LvVector LvVector2::ToLvVector() const { return {x, y, 0}; }

}  // namespace vobrk

template <>
struct std::hash<vobrk::LvVector2> {
    size_t operator()(vobrk::LvVector2 value) const {
        return std::hash<vobrk::FP>()(value.x) ^ std::hash<vobrk::FP>()(value.y) << 2;
    }
};
