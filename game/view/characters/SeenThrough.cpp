#include <algorithm>
#include <utility>

#include "engine/base/Kinds.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/World.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/view/characters/BaseCharacterRenderController.h"
#include "game/view/map/SpriteHeightSystem.h"

namespace vobrk {

// Sits on the ring under the player's own hero, whom the player must always find at once. The ring lies over
// walls that end behind the hero. If a tree, a wall or another body hides the hero, the hero shows through it
// faintly. Through a foe of the hero's own size it shows only half as much, since the player must see that
// foe, too.
class SeenThrough : public Renderer {
public:
    void Draw(SpriteBatch& batch, const Affine&) override {
        if (!body) return;
        const float step = static_cast<float>(World::Time().delta) / FadeTime;
        shown += std::clamp(HowHidden() - shown, -step, step);
        if (shown == 0) return;
        for (SpriteRenderer* part : figure->spriteRendererList()) {
            if (part->IsActiveAndEnabled() && part->sortingLayer != shadows) DrawAgain(batch, *part);
        }
    }
    std::string Describe() const override { return {}; }

private:
    int UpdateOrder() const override { return 500; }  // after everything that sorts sprites
    void LateUpdate() override {
        figure = Owner()->GetComponentInParent<SpriteHeightSystem>();
        auto* look = figure ? figure->GetComponent<BaseCharacterRenderController>() : nullptr;
        body = look ? look->characterSpriteRenderer() : nullptr;
        if (!body) return;
        auto* ring = GetComponent<SpriteRenderer>();
        ring->sortingLayer = body->sortingLayer;
        ring->sortingOrder = body->sortingOrder - 1;
    }

    float HowHidden() const {
        const Vector2 feet = Owner()->Position();
        float hidden = 0;
        const int layer = body->sortingLayer, order = body->sortingOrder;
        for (Renderer* drawn : Stage::Drawn()) {
            const bool isBefore = drawn && drawn->sortingLayer == layer && drawn->sortingOrder > order;
            const auto* other = isBefore ? ComponentCast<SpriteRenderer>(drawn) : nullptr;
            if (!other || !other->Bounds().Contains(feet)) continue;
            auto* holder = other->Owner()->GetComponentInParent<PropertyHolder>();
            if (holder && holder->isLocalPlayer()) continue;
            const bool isSmall =
                holder && holder->fastPhysicsItem && holder->fastPhysicsItem->Size().x <= FP::One;
            hidden += isSmall ? 0.5f : 1.0f;
        }
        return std::min(hidden, 1.0f);
    }

    void DrawAgain(SpriteBatch& batch, SpriteRenderer& part) const {
        const int layer = std::exchange(part.sortingLayer, sortingLayer);
        const float alpha = std::exchange(part.groupAlpha, color.a * shown * groupAlpha);
        part.Draw(batch, part.Owner()->Place());
        part.sortingLayer = layer;
        part.groupAlpha = alpha;
    }

    static constexpr float FadeTime = 0.15f;
    const int shadows = SortingLayers::Find("WalkShadow");
    const SpriteHeightSystem* figure = nullptr;
    Ref<const SpriteRenderer> body;
    float shown = 0;
};
static const Kinds<Component>::Of<SeenThrough> registered;

}  // namespace vobrk
