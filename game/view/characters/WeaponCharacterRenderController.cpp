#include "engine/base/Kinds.h"
#include "engine/ui/parts/GlidroAnimation.h"
#include "engine/ui/parts/GlidroSequence.h"
#include "engine/world/SerializeData.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/skills/SkillContainer.h"
#include "game/core/EventName.h"
#include "game/view/characters/AnimatorCharacterRenderController.h"
#include "game/view/weapons/SwingWeapons.h"

namespace vobrk {

using Event = EventName::GameEvent;

namespace {

// A body whose hands move along with its hammer. The left one strikes with it. The right one raises it for a
// charge and lowers it before the blow. Their data are called "LeftHammerRender" and "RightHammerRender",
// each a sequence of two steps.
class WeaponCharacterRenderController : public AnimatorCharacterRenderController {
public:
    void InitAfterPropertyHolderStart() override {
        AnimatorCharacterRenderController::InitAfterPropertyHolderStart();
        auto hear = [this](std::string_view event, void (WeaponCharacterRenderController::*move)()) {
            AddListener(Text("{0}{1}", event, propertyHolder->index), Listener<>([this, move] {
                            if (left.sequence && right.sequence) (this->*move)();
                        }));
        };
        hear(Event::OnHammerWeaponUse, &WeaponCharacterRenderController::OnHammerUse);
        hear(Event::OnHammerWeaponStartAccumlate, &WeaponCharacterRenderController::OnHammerStartAccumlate);
        hear(Event::OnHammerWeaponAnimationInit,
             &WeaponCharacterRenderController::OnHammerWeaponAnimationInit);
        hear(Event::OnHammerWeaponStop, &WeaponCharacterRenderController::OnHammerWeaponStop);
    }

protected:
    void Awake() override {
        AnimatorCharacterRenderController::Awake();
        for (auto [hand, name] : {std::pair{&left, "LeftHammerRender"}, {&right, "RightHammerRender"}}) {
            hand->sequence = propertyHolder->serializeData->FindObj<GlidroSequence>(name);
            if (hand->sequence) hand->localPos = hand->sequence->Owner()->localPosition;
        }
    }
    void OnPickUpWeapon() override {
        AnimatorCharacterRenderController::OnPickUpWeapon();
        if (left.sequence && right.sequence) OnHammerWeaponAnimationInit();
    }

private:
    struct Hand {
        Ref<GlidroSequence> sequence;
        Vector2 localPos;

        GlidroAnimation& Step(size_t i) const { return *sequence->animations().at(i); }
        void Rest() const {
            sequence->KillSequnce(false);
            for (GlidroAnimation* step : sequence->animations()) step->Kill(false);
            sequence->Owner()->localPosition = localPos;
            sequence->Owner()->localRotation = 0;
        }
    };

    static float Length(const Ref<GlidroSequence>& moves, size_t step) {
        return moves && step < moves->animations().size() ? moves->animations()[step]->duration : 0;
    }

    // Makes the hands' moves as long as the hammer's.
    void OnHammerWeaponAnimationInit() {
        const EquipmentManager* equipment = propertyHolder->equipmentManager;
        const BaseWeapon* weapon = equipment ? equipment->weapon.Get() : nullptr;
        auto* hammer = weapon ? weapon->GetComponent<HammerWeaponRenderController>() : nullptr;
        if (!hammer || typeid(*hammer) != typeid(HammerWeaponRenderController)) return;
        const Ref<GlidroSequence>& swing = hammer->normalGlidroSequence;
        const float third = Length(swing, 1) / 3;
        left.Step(0).duration = third * 2;
        left.Step(1).duration = Length(swing, 2);
        left.sequence->delayTime = third;
        isCanAccumlate = weapon->skillContainer->accumlateTime > 0 && hammer->accumlateGlidroSequence;
        if (!isCanAccumlate) return;
        right.Step(0).duration = Length(hammer->accumlateGlidroSequence, 1);
        right.Step(0).delay = Length(hammer->accumlateGlidroSequence, 0);
        right.Step(1).duration = third;
    }

    void OnHammerUse() {
        if (left.sequence->isPlaying()) return;
        if (isCanAccumlate) {
            right.Step(0).Kill(false);
            right.Step(1).endValueFloat = -right.sequence->Owner()->localRotation;  // back to where it rests
            right.Step(1).CustomPlay(false);
            left.sequence->delayTime = right.Step(1).delay + right.Step(1).duration;
        }
        left.sequence->Play();
    }

    void OnHammerStartAccumlate() { right.Step(0).CustomPlay(false); }

    void OnHammerWeaponStop() {
        left.Rest();
        if (isCanAccumlate) right.Rest();
    }

    Hand left, right;
    bool isCanAccumlate = false;
};
const Kinds<Component>::Of<WeaponCharacterRenderController> registered;

}  // namespace

}  // namespace vobrk
