#include "engine/base/Kinds.h"
#include "game/view/characters/AnimatorCharacterRenderController.h"
#include "game/view/characters/AnimatorParamName.h"

namespace vobrk {

namespace {

// A training dummy. It doesn't turn, walk or flash.
class PuppetCharacterRenderController : public AnimatorCharacterRenderController {
    void Update() override {}
    void OnHurt(const DamageParam&, int) override {
        if (animator) animator->SetTrigger(AnimatorParamName::BeHit);
    }
};
const Kinds<Component>::Of<PuppetCharacterRenderController> registered;

}  // namespace

}  // namespace vobrk
