#pragma once
#include "engine/view/Picture.h"
#include "engine/view/Shapes.h"

namespace vobrk {

// Gives what is painted in the shades of magenta those of another colour: one body serves for many looks.
void Recolor(Picture& picture, Color color);

// Paints all of it in shades of one colour.
void Tint(Picture& picture, Color color);

Picture Cut(const Picture& picture, int x, int y, int width, int height);

// The part that has anything in it, as places from the upper left corner.
struct Area {
    int x = 0, y = 0, width = 0, height = 0;
};
Area FindVisible(const Picture& picture);

// Empty pixels beside painted ones take their colour: else smoothed edges turn dark.
void BleedEdges(Picture& picture);

}  // namespace vobrk
