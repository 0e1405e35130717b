#pragma once

namespace vobrk {

class PropertyHolder;
class Widget;

// A player's face as they look just now: in the skin that they wear, or in another shape.
void ShowPlayerFace(Widget& image, const PropertyHolder& player);

}  // namespace vobrk
