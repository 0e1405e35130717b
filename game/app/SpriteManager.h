#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/view/Sprite.h"

namespace vobrk {

class SpriteAtlas;

// Sprites by "atlas/sprite". Each is looked up once in each scene, those of kept atlases only once.
class SpriteManager {
public:
    using SpritePtr = std::shared_ptr<const Sprite>;

    // White for an empty path. One that is not there is logged and shows as a box with its name; none for a
    // missing "…_clone".
    static SpritePtr LoadSpriteForce(std::string_view spritePath);
    static SpritePtr LoadWhiteBG();

    // Makes all of an atlas known, for this scene or until the program ends.
    static void AddSprite(const SpriteAtlas& atlas, bool keepCache);

    // Loaded for this scene; none when there is no such atlas.
    static std::shared_ptr<SpriteAtlas> AddAtlasEasy(std::string_view atlasName);
};

}  // namespace vobrk
