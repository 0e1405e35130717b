#pragma once
#include <memory>
#include <string_view>

#include "engine/view/Sprite.h"

namespace vobrk {

// The sprite at "atlas/name". One that is not there keeps its name and shows as a named
// box, since code reads names and builds the next ones from them.
std::shared_ptr<const Sprite> NamedSprite(std::string_view path);

}  // namespace vobrk
