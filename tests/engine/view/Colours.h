#pragma once
#include "engine/view/Picture.h"

namespace vobrk {

constexpr Pixel red{255, 0, 0, 255}, green{0, 255, 0, 255}, black{0, 0, 0, 255}, white{255, 255, 255, 255};

}  // namespace vobrk
