// Shields around an entity. All shields of one type are drawn together.
#include <algorithm>
#include <map>

#include "engine/base/Kinds.h"
#include "engine/world/World.h"
#include "game/battle/Looks.h"
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/core/Angles.h"
#include "game/view/map/SpriteRendererSortingLayer.h"

namespace vobrk {

namespace {

using ShieldType = IShieldLook::ShieldType;

// Holds the pictures of an entity's shields as long as there are any. Shields of the old type turn with the
// aim, but only within a quarter turn.
class OldShieldRenderController : public Component {
public:
    static OldShieldRenderController& Of(ShieldType type, PropertyHolder& owner);

private:
    static float Snapped(const PropertyHolder& owner) {
        const BasePhysicsController* body = owner.physicsController;
        const FP aim = body ? Utils::NormalDegree360(body->direction1RotationZ) : FP();
        return ((aim + 45) % 90 - 45).AsFloat();
    }
    void Follow(float share) {
        Owner()->SetPosition(holder->Owner()->Position());
        if (type == ShieldType::NormalShield) return;
        Owner()->localRotation += (Snapped(*holder.Get()) - Owner()->localRotation) * share;
    }
    void LateUpdate() override {
        if (Owner()->ChildCount() == 0) return World::Destroy(Owner());
        if (holder) Follow(std::min(static_cast<float>(World::Time().delta) * 10, 1.0f));
    }
    int UpdateOrder() const override { return 450; }  // after the entity has moved

    ShieldType type{};
    LifeRef<PropertyHolder> holder;
};

Kept<std::map<std::pair<ShieldType, int>, Ref<OldShieldRenderController>>> views{Lifetime::Scene};

OldShieldRenderController& OldShieldRenderController::Of(ShieldType type, PropertyHolder& owner) {
    auto& view = (*views)[{type, owner.index}];
    if (!view || view->holder.Get() != &owner) {
        const char* name = type == ShieldType::OldShield ? "OldShield" : "NormalShield";
        view = World::Create(Text("{0}Render_{1}", name, owner.index))
                   ->AddComponent<OldShieldRenderController>();
        view->type = type;
        view->holder = &owner;
        view->Follow(1);
    }
    return *view;
}

// Its picture is the first child with a SpriteRendererSortingLayer.
class ShieldLook : public Component, public IShieldLook {
public:
    void Join(ShieldType type, PropertyHolder& owner, const LvVector2& offset, FP baseRotation) override {
        if (!sprite) return;
        Leave();
        sorting->SetReference(owner.Owner(), -1);
        sorting->SetIsStatic(false);
        SceneObject* view = OldShieldRenderController::Of(type, owner).Owner();
        sprite->SetParent(view, false);
        sprite->localPosition = place + Vector2{offset.x.AsFloat(), offset.y.AsFloat()};
        sprite->localRotation = rotation + baseRotation.AsFloat();
        sprite->localScale = scale * owner.scaleMul.AsFloat();
    }
    void Show() override {
        if (sprite) sprite->SetActive(true);
    }
    void Leave() override {
        if (!sprite) return;
        sprite->SetParent(Owner(), false);
        sprite->localPosition = place;
        sprite->localRotation = rotation;
        sprite->localScale = scale;
        sprite->SetActive(false);
    }

protected:
    void Awake() override {
        sorting = Owner()->GetComponentInChildren<SpriteRendererSortingLayer>(true);
        if (!sorting) return;
        sprite = sorting->Owner();
        place = sprite->localPosition;
        rotation = sprite->localRotation;
        scale = sprite->localScale;
        sprite->SetActive(false);
    }

private:
    Ref<SpriteRendererSortingLayer> sorting;
    Ref<SceneObject> sprite;
    Vector2 place, scale;
    float rotation = 0;
};
const Kinds<Component>::Of<ShieldLook> registered;

}  // namespace

}  // namespace vobrk
