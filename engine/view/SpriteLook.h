#pragma once
#include <cstdint>

#include "engine/view/Shapes.h"

namespace vobrk {

struct Shading;

// What covers what: the higher layer, in it the higher order, at last what was added later.
struct DrawOrder {
    uint8_t layer = 0;
    int32_t order = 0;
};

enum class SpriteMode { Simple, Sliced, Tiled };

struct SpriteLook {
    Color color{};
    bool flipX = false;
    bool flipY = false;
    SpriteMode mode = SpriteMode::Simple;
    Vector2 size{};                    // in units, for the sliced and tiled modes
    const Shading* shading = nullptr;  // except its glow, see SetGlow
    bool hasNeighbours = false;        // other pictures join it without a gap
    Vector2 start{};                   // tiled mode: how much of the first tile is left out
};

}  // namespace vobrk
