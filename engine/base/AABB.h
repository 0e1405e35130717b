#pragma once
#include "engine/base/LvVector2.h"

namespace vobrk {

// A box along the axes.
struct AABB {
    LvVector2 LowerBound, UpperBound;

    constexpr AABB() = default;
    friend constexpr bool operator==(const AABB&, const AABB&) = default;
    constexpr AABB(LvVector2 min, LvVector2 max) : LowerBound(min), UpperBound(max) {}
    AABB(LvVector2 center, FP width, FP height) {
        const LvVector2 half(width / 2, height / 2);
        LowerBound = center - half;
        UpperBound = center + half;
    }

    constexpr FP Width() const { return UpperBound.x - LowerBound.x; }
    constexpr FP Height() const { return UpperBound.y - LowerBound.y; }
    constexpr LvVector2 Size() const { return UpperBound - LowerBound; }
    constexpr LvVector2 Extents() const { return Size() * FP::Half; }
    constexpr LvVector2 Center() const { return (LowerBound + UpperBound) * FP::Half; }
    constexpr FP Perimeter() const { return 2 * (Width() + Height()); }

    // The smallest box around both.
    static constexpr AABB Combine(const AABB& a, const AABB& b) {
        return {LvVector2::Min(a.LowerBound, b.LowerBound), LvVector2::Max(a.UpperBound, b.UpperBound)};
    }

    // Edges count as inside: a box contains itself.
    constexpr bool Contains(const AABB& other) const {
        return LowerBound.x <= other.LowerBound.x && LowerBound.y <= other.LowerBound.y &&
               other.UpperBound.x <= UpperBound.x && other.UpperBound.y <= UpperBound.y;
    }
    // A point on the edge is outside, and so is one that is only a hair inside.
    constexpr bool Contains(LvVector2 point) const {
        constexpr FP hair = FP::FromRaw(0x200);
        return point.x > LowerBound.x + hair && point.x < UpperBound.x - hair &&
               point.y > LowerBound.y + hair && point.y < UpperBound.y - hair;
    }
    // Boxes that touch overlap.
    static constexpr bool TestOverlap(const AABB& a, const AABB& b) {
        return a.LowerBound.x <= b.UpperBound.x && b.LowerBound.x <= a.UpperBound.x &&
               a.LowerBound.y <= b.UpperBound.y && b.LowerBound.y <= a.UpperBound.y;
    }
};

}  // namespace vobrk
