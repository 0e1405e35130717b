#include <climits>
#include <utility>

#include "engine/base/Kinds.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "game/view/map/SpriteHeightSystem.h"

namespace vobrk {

// On a ring under a figure: shows both once more, faintly, over all that may stand before them, as a hero
// behind a dragon would be lost. Where nothing hides them this changes nothing.
class SeenThrough : public Renderer {
public:
    void Draw(SpriteBatch& batch, const Affine&) override {
        auto* figure = Owner()->GetComponentInParent<SpriteHeightSystem>();
        if (!figure) return;
        DrawAgain(batch, *GetComponent<SpriteRenderer>(), INT_MIN);
        for (SpriteRenderer* part : figure->spriteRendererList()) {
            if (part->IsActiveAndEnabled() && part->sortingLayer != feet)
                DrawAgain(batch, *part, part->sortingOrder);
        }
    }
    std::string Describe() const override { return {}; }

private:
    void DrawAgain(SpriteBatch& batch, SpriteRenderer& part, int order) const {
        const int ownLayer = std::exchange(part.sortingLayer, sortingLayer);
        const int ownOrder = std::exchange(part.sortingOrder, order);
        const float ownAlpha = std::exchange(part.groupAlpha, color.a * groupAlpha);
        part.Draw(batch, part.Owner()->Place());
        part.sortingLayer = ownLayer;
        part.sortingOrder = ownOrder;
        part.groupAlpha = ownAlpha;
    }

    const int feet = SortingLayers::Find("WalkShadow");  // of shadows and rings
};
static const Kinds<Component>::Of<SeenThrough> registered;

}  // namespace vobrk
