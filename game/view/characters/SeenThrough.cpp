#include <algorithm>
#include <climits>
#include <utility>

#include "engine/base/Kinds.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/World.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/view/characters/BaseCharacterRenderController.h"
#include "game/view/map/SpriteHeightSystem.h"

namespace vobrk {

// On a ring under a figure: shows both once more, faintly, over a tree, wall or large body that hides them,
// as a hero behind a dragon would be lost. Not over smaller foes: those must be seen themselves.
class SeenThrough : public Renderer {
public:
    void Draw(SpriteBatch& batch, const Affine&) override {
        if (shown == 0 || !figure) return;
        DrawAgain(batch, *GetComponent<SpriteRenderer>(), INT_MIN);
        for (SpriteRenderer* part : figure->spriteRendererList()) {
            if (part->IsActiveAndEnabled() && part->sortingLayer != feet)
                DrawAgain(batch, *part, part->sortingOrder);
        }
    }
    std::string Describe() const override { return {}; }

private:
    int UpdateOrder() const override { return 500; }  // after all that sorts the sprites
    void LateUpdate() override {
        figure = Owner()->GetComponentInParent<SpriteHeightSystem>();
        const float step = static_cast<float>(World::Time().delta) / FadeTime;
        shown = std::clamp(shown + (figure && IsHidden() ? step : -step), 0.0f, 1.0f);
    }

    bool IsHidden() const {
        auto* look = figure->GetComponent<BaseCharacterRenderController>();
        const SpriteRenderer* body = look ? look->characterSpriteRenderer() : nullptr;
        if (!body) return false;
        const Vector2 middle = figure->Owner()->Position() + Vector2{0, 0.1f};
        return std::ranges::any_of(World::FindComponents<SpriteRenderer>(), [&](const SpriteRenderer* other) {
            const bool isBefore = other->sortingLayer == body->sortingLayer &&
                                  other->sortingOrder > body->sortingOrder && other->IsEnabled();
            if (!isBefore || !other->Bounds().Contains(middle)) return false;
            auto* holder = other->Owner()->GetComponentInParent<PropertyHolder>();
            return !holder || (holder->fastPhysicsItem && holder->fastPhysicsItem->Size().x > FP::One);
        });
    }

    void DrawAgain(SpriteBatch& batch, SpriteRenderer& part, int order) const {
        const int ownLayer = std::exchange(part.sortingLayer, sortingLayer);
        const int ownOrder = std::exchange(part.sortingOrder, order);
        const float ownAlpha = std::exchange(part.groupAlpha, color.a * shown * groupAlpha);
        part.Draw(batch, part.Owner()->Place());
        part.sortingLayer = ownLayer;
        part.sortingOrder = ownOrder;
        part.groupAlpha = ownAlpha;
    }

    static constexpr float FadeTime = 0.15f;
    const int feet = SortingLayers::Find("WalkShadow");  // of shadows and rings
    SpriteHeightSystem* figure = nullptr;
    float shown = 0;
};
static const Kinds<Component>::Of<SeenThrough> registered;

}  // namespace vobrk
