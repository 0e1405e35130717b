#include "engine/base/Kinds.h"
#include "engine/base/Routine.h"
#include "engine/view/parts/Animator.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {

// On an opening animation: keeps what starts the game switched off until the animation has been seen.
class BeginAnimator : public Component {
protected:
    void ReadFields(FieldReader& reader) override { reader.Read("driver", driver); }
    void Start() override { StartRoutine(Wait()); }

private:
    Routine Wait() {
        const auto* clip = GetComponent<Animator>()->Current();
        co_await Seconds((clip ? clip->length : 0) + 0.5f);
        if (driver) driver->SetActive(true);
        World::Destroy(Owner());
    }

    Ref<SceneObject> driver;
};
const Kinds<Component>::Of<BeginAnimator> registered;

}  // namespace

}  // namespace vobrk
