#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/view/Shapes.h"

namespace vobrk {

class Sheet;

// A picture with a name, cut from a sheet. Sizes are in pixels and count from the lower left corner.
class Sprite : public Asset {
public:
    std::string name;
    Vector2 size{72, 72};
    Vector2 pivot{0.5f, 0.5f};  // the point that is placed, as a share of the size
    float pixelsPerUnit = 48;

    // How far the corners reach into the picture. They keep their size when the sprite is sliced.
    struct Border {
        float left = 0, bottom = 0, right = 0, top = 0;
        bool operator==(const Border&) const = default;
    } border;

    std::shared_ptr<Sheet> sheet;  // none: there is no such picture here, a box with the name is shown
    Rect onSheet;                  // from the sheet's upper left corner
    Vector2 trimmed;               // where that piece begins in the full size: empty edges are not stored
    // Boxes around everything visible in the picture: no more is drawn.
    std::vector<Rect> parts;  // on the sheet; none: all of it

    // Its edges around the pivot, in units.
    Rect Bounds() const {
        Vector2 units = size * (1 / pixelsPerUnit);
        return {-pivot.x * units.x, -pivot.y * units.y, units.x, units.y};
    }
};

}  // namespace vobrk
