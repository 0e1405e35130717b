#pragma once
#include "engine/view/Shapes.h"

namespace vobrk {

// Where a segment enters and leaves a rectangle: 0 at its begin, 1 at its end, infinity when it misses.
struct LineRectResult {
    float t_entry, t_exit;
    bool HaveHit() const;
};

class Raycast2DLineRect {
public:
    static LineRectResult RaycastLineRect(Vector2 begin, Vector2 end, const Rect& rect);
};

}  // namespace vobrk
