#include "engine/base/Kinds.h"
#include "engine/world/SceneObject.h"
#include "game/battle/entity/Shapes.h"
#include "game/view/skins/BaseSkinController.h"
#include "game/view/skins/SkinParticleController.h"

namespace vobrk {

namespace {

// A player's body. The height of the weapon in its hand belongs to the simulation: see WeaponPivot.
class PlayerSkinController
    : public SkinController<&SkinConfigRow::PlayerSpritePath, &SkinConfigRow::PlayerAnimatorPath>,
      public ITransform {
public:
    void Transform(const TransformRowData&, bool) override {
        if (skinParticleController) skinParticleController->HideParticle();
    }
    void TransformReset(int) override {}
    void TransformData(int, int) override {}

protected:
    void Awake() override {
        if (animatorArray.size() != 1) return;
        skinParticleController = animatorArray[0]->Owner()->AddComponent<SkinParticleController>();
    }

private:
    Ref<SkinParticleController> skinParticleController;
};
const Kinds<Component>::Of<PlayerSkinController> registered;

}  // namespace

}  // namespace vobrk
