#pragma once

namespace vobrk {

class PropertyHolder;
class Widget;

// Shows a player's face as it looks now: in the player's skin, or in another shape.
void ShowPlayerFace(Widget& image, const PropertyHolder& player);

}  // namespace vobrk
