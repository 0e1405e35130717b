#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/World.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/view/map/SpriteRendererSortingLayer.h"

namespace vobrk {

// Makes a tree or another high thing faint while somebody stands behind it. Nobody should be able to attack
// from a hiding place.
class FaintBeforeFigures : public Component {
    static constexpr float Faint = 0.45f, FadeTime = 0.2f, LookInterval = 0.1f;

    void LateUpdate() override {
        auto* picture = GetComponent<SpriteRenderer>();
        const auto passed = static_cast<float>(World::Time().delta);
        if ((untilLook -= passed) <= 0) {
            untilLook = LookInterval;
            wanted = HidesSomebody(*picture) ? Faint : 1;
        }
        const float step = passed / FadeTime;
        picture->color.a += std::clamp(wanted - picture->color.a, -step, step);
    }

    static bool HidesSomebody(const SpriteRenderer& picture) {
        if (!picture.sprite || !PropertyManager::Instance()) return false;
        const Rect painted = picture.Owner()->Place() * picture.Painted();
        return std::ranges::any_of(PropertyManager::Instance()->propertyDic, [&](auto& known) {
            const SceneObject& figure = *known.second->Owner();
            const int order = SpriteRendererSortingLayer::OrderOf(SpriteRendererSortingLayer::GetNum(figure));
            return !known.second->isDead() && picture.sortingOrder > order &&
                   painted.Contains(figure.Position() + Vector2{0, 0.5f});
        });
    }

    float untilLook = 0, wanted = 1;
};
static const Kinds<Component>::Of<FaintBeforeFigures> registered;

}  // namespace vobrk
