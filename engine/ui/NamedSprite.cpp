#include "engine/ui/NamedSprite.h"

#include "engine/base/Text.h"
#include "engine/view/SpriteAtlas.h"

namespace vobrk {

std::shared_ptr<const Sprite> NamedSprite(std::string_view path) {
    size_t slash = path.rfind('/');
    std::string_view name = slash == path.npos ? path : path.substr(slash + 1);
    if (slash != path.npos) {
        std::string address = Text("^^{0}.spriteatlas", path.substr(0, slash));
        if (AssetPackage::Default().ContainsLocation(address)) {
            if (auto found = AssetPackage::Default().Load<SpriteAtlas>(address)->GetSprite(name))
                return found;
        }
    }
    auto missing = std::make_shared<Sprite>();
    missing->name = name;
    missing->size = {100, 100};
    return missing;
}

}  // namespace vobrk
