#include <algorithm>
#include <utility>

#include "engine/base/Kinds.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/World.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/view/characters/BaseCharacterRenderController.h"
#include "game/view/map/SpriteHeightSystem.h"

namespace vobrk {

// On the ring under the own hero, which is to be found at once. The ring lies over walls that end behind the
// hero, and what a tree, wall or other body hides shows through it, faintly: behind a dragon the hero would
// be lost. Foes of the hero's own size stay more visible than that, since they bite.
class SeenThrough : public Renderer {
public:
    void Draw(SpriteBatch& batch, const Affine&) override {
        if (shown == 0 || !figure) return;
        for (SpriteRenderer* part : figure->spriteRendererList()) {
            if (part->IsActiveAndEnabled() && part->sortingLayer != shadows) DrawAgain(batch, *part);
        }
    }
    std::string Describe() const override { return {}; }

private:
    int UpdateOrder() const override { return 500; }  // after all that sorts the sprites
    void LateUpdate() override {
        figure = Owner()->GetComponentInParent<SpriteHeightSystem>();
        auto* look = figure ? figure->GetComponent<BaseCharacterRenderController>() : nullptr;
        const SpriteRenderer* body = look ? look->characterSpriteRenderer() : nullptr;
        if (!body) return;
        auto* ring = GetComponent<SpriteRenderer>();
        ring->sortingLayer = body->sortingLayer;
        ring->sortingOrder = body->sortingOrder - 1;
        const auto passed = static_cast<float>(World::Time().delta);
        if ((untilLook -= passed) <= 0) {
            untilLook = LookInterval;
            hidden = HowHidden(*body);
        }
        shown += std::clamp(hidden - shown, -passed / FadeTime, passed / FadeTime);
    }

    float HowHidden(const SpriteRenderer& body) const {
        const Vector2 feet = Owner()->Position();
        float sum = 0;
        for (const SpriteRenderer* other : World::FindComponents<SpriteRenderer>()) {
            const bool isBefore = other->sortingLayer == body.sortingLayer &&
                                  other->sortingOrder > body.sortingOrder && other->IsEnabled();
            if (!isBefore || !other->Bounds().Contains(feet)) continue;
            auto* holder = other->Owner()->GetComponentInParent<PropertyHolder>();
            if (holder && holder->isLocalPlayer()) continue;
            const bool isSmall =
                holder && holder->fastPhysicsItem && holder->fastPhysicsItem->Size().x <= FP::One;
            sum += isSmall ? 0.5f : 1.0f;
        }
        return std::min(sum, 1.0f);
    }

    void DrawAgain(SpriteBatch& batch, SpriteRenderer& part) const {
        const int layer = std::exchange(part.sortingLayer, sortingLayer);
        const float alpha = std::exchange(part.groupAlpha, color.a * shown * groupAlpha);
        part.Draw(batch, part.Owner()->Place());
        part.sortingLayer = layer;
        part.groupAlpha = alpha;
    }

    static constexpr float FadeTime = 0.15f, LookInterval = 0.1f;
    const int shadows = SortingLayers::Find("WalkShadow");
    SpriteHeightSystem* figure = nullptr;
    float untilLook = 0, hidden = 0, shown = 0;
};
static const Kinds<Component>::Of<SeenThrough> registered;

}  // namespace vobrk
