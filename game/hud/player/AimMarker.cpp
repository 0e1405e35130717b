#include "engine/ui/Animate.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/core/EventName.h"
#include "game/hud/WorldFollow.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

// Marks the foe that the player aims at.
class AimMarker : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        AddListener(EventName::GameEvent::OnAim, On(this, &AimMarker::Aim));
    }

private:
    EL(Box, followObj);
    EL(Image, aimObj);

    void Aim(PropertyHolder* target) {
        if (target == oldAimTargetHolder.Get() && followObj->Owner()->IsActiveSelf() == bool(target)) return;
        oldAimTargetHolder = target;
        followObj->SetActive(target);
        if (!target) return;
        auto* follow = followObj->GetComponent<WorldFollow>();
        follow->target = target->Owner();
        follow->Follow();
        aimObj->Owner()->localScale = {2, 2};
        Animate::Scale(*aimObj->Owner(), {1, 1}, 0.2f);
    }

    LifeRef<PropertyHolder> oldAimTargetHolder;
};

const PanelClass<AimMarker> registered;

}  // namespace

}  // namespace vobrk
