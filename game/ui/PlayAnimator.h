#pragma once
#include <string>

namespace vobrk {

class Widget;

// Moves an element's picture by the controller at this address, if it has an animator; an empty one stops
// that.
void PlayAnimator(const Widget& element, const std::string& controller);

}  // namespace vobrk
