#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/ui/Widget.h"
#include "engine/view/Sprite.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {

// A tiled picture that moves to the left without end, inside a box that clips. It begins as wide as the box.
class InfiniteScrollImage : public Component {
protected:
    void ReadFields(FieldReader& reader) override { reader.Read("scrollSpeed", scrollSpeed); }

    void Awake() override {
        Widget& image = *GetComponent<Widget>();
        image.mode = SpriteMode::Tiled;
        tile = image.sprite->size.x / image.sprite->pixelsPerUnit;
        image.sizeDelta.x += tile;
        image.anchoredPosition.x += image.pivot.x * tile;
        begin = image.anchoredPosition.x;
    }

    void LateUpdate() override {
        const double pictures = World::Time().time * scrollSpeed;
        const auto share = static_cast<float>(pictures - std::floor(pictures));
        GetComponent<Widget>()->anchoredPosition.x = begin - share * tile;
    }

private:
    float scrollSpeed = 0.5f;  // pictures a second
    float tile = 0, begin = 0;
};
const Kinds<Component>::Of<InfiniteScrollImage> registered;

}  // namespace

}  // namespace vobrk
