#pragma once
#include <string>

namespace vobrk {

class Widget;

// Animates an element's picture with the controller at this address, if it has an animator. An empty address
// stops the animation.
void PlayAnimator(const Widget& element, const std::string& controller);

}  // namespace vobrk
