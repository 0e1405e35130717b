#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Json.h"
#include "engine/view/Sprite.h"

namespace vobrk {

// Sprites by name, on one sheet: what tools/pack makes of a list in content/art.
class SpriteAtlas : public Asset {
public:
    SpriteAtlas(std::string name, const Json& json, std::shared_ptr<Sheet> sheet);

    const std::string name;
    std::shared_ptr<Sprite> GetSprite(std::string_view name) const;  // none when there is no such sprite
    const std::vector<std::shared_ptr<Sprite>>& Sprites() const { return sprites; }  // sorted by name

    // The sprite at "atlas/name". One that isn't there, or has no atlas, keeps its name and shows as a box
    // with it.
    static std::shared_ptr<const Sprite> Find(std::string_view path);

private:
    std::vector<std::shared_ptr<Sprite>> sprites;
};

}  // namespace vobrk
