#pragma once
#include "engine/view/Shapes.h"

namespace vobrk {

// Lines in the scene for developers, over everything that stands there. Angles are in degrees.
class DebugExtension {
public:
    static void DebugCircle(Vector2 position, Color color, float radius, double duration);
    static void Debug2DSector(Vector2 position, float startAngleDeg, float endAngleDeg, Color color,
                              float radius, double duration);

    // Shows where attacks look for what they hit, each for half a second.
    static void ShowCasts(bool show);
};

}  // namespace vobrk
