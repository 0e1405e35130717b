// Weapons whose attacks are sequences of small moves.
#include "engine/base/Kinds.h"
#include "engine/ui/parts/GlidroSequence.h"
#include "engine/world/FieldReader.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/view/weapons/BaseWeaponRenderController.h"

namespace vobrk {

namespace {

class SequenceWeapon : public BaseWeaponRenderController {
public:
    void RefreshAnimation() override {
        if (normalGlidroSequence) Fit(*normalGlidroSequence, SwingTime());
    }
    void Stop() override {
        if (normalGlidroSequence) normalGlidroSequence->KillSequnce(true);
    }

protected:
    void ReadFields(FieldReader& reader) override {
        BaseWeaponRenderController::ReadFields(reader);
        reader.Read("normalGlidroSequence", normalGlidroSequence);
    }
    void OnFire(bool, int) override {
        if (normalGlidroSequence && !LockvaneManager::IsReconnecting()) normalGlidroSequence->Play();
    }

private:
    Ref<GlidroSequence> normalGlidroSequence;
};

// Recoils with each shot.
class PistolWeaponRenderController : public SequenceWeapon {};
const Kinds<Component>::Of<PistolWeaponRenderController> pistol;

// Swings.
class AxeWeaponRenderController : public SequenceWeapon {};
const Kinds<Component>::Of<AxeWeaponRenderController> axe;

}  // namespace

}  // namespace vobrk
