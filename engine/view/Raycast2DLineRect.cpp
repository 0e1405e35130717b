#include "engine/view/Raycast2DLineRect.h"

#include <algorithm>
#include <limits>

namespace vobrk {

namespace {

constexpr float never = std::numeric_limits<float>::infinity();

// Keeps the part of the segment that lies between two parallel sides.
void Clip(LineRectResult& result, float begin, float way, float low, float high) {
    if (way == 0) {
        if (begin < low || begin > high) result = {never, never};
        return;
    }
    const auto [in, out] = std::minmax({(low - begin) / way, (high - begin) / way});
    result = {std::max(result.t_entry, in), std::min(result.t_exit, out)};
}

}  // namespace

bool LineRectResult::HaveHit() const { return t_entry != never; }

LineRectResult Raycast2DLineRect::RaycastLineRect(Vector2 begin, Vector2 end, const Rect& rect) {
    const Vector2 way = end - begin;
    LineRectResult result = {0, 1};
    Clip(result, begin.x, way.x, rect.x, rect.x + rect.width);
    Clip(result, begin.y, way.y, rect.y, rect.y + rect.height);
    return result.t_entry <= result.t_exit ? result : LineRectResult{never, never};
}

}  // namespace vobrk
