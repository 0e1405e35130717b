/*
 * Loads the lists of sprites that the tiles of this folder name in their data.
 */
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/view/SpriteAtlas.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

using Sprites = std::vector<std::shared_ptr<const Sprite>>;

// ["atlas/name", ...]
inline void ReadSprites(FieldReader& reader, std::string_view name, Sprites& sprites) {
    std::vector<std::string> paths;
    // A missing field leaves the list as it was; a present one replaces it whole.
    if (!reader.Read(name, paths)) return;
    sprites.clear();
    for (auto& path : paths) sprites.push_back(SpriteAtlas::Find(path));
}

}  // namespace vobrk
