#pragma once
#include <vector>

#include "tools/art/PictureWork.h"

namespace vobrk {

// The boxes that a picture is painted in: together they hold all that is seen of it and little else.
std::vector<Area> FindParts(const Picture& picture, bool isNearest);

}  // namespace vobrk
