// Grass, branches and hanging things that move when somebody brushes them.
#include "engine/base/Kinds.h"
#include "engine/view/Casts.h"
#include "engine/world/FieldReader.h"
#include "game/battle/rules/CampManager.h"
#include "game/view/characters/AnimatorParamName.h"

namespace vobrk {

namespace {

class BaseDecorateController : public Component {
public:
    virtual void Trigger() { animator->SetTrigger(AnimatorParamName::play); }

protected:
    // size ([width, height] of the box that is touched), layers (mask of the bodies that touch it; by default
    // all that walk)
    void ReadFields(FieldReader& reader) override {
        reader.Read("size", size);
        reader.Read("layers", layers);
    }
    void Awake() override { animator = GetComponent<Animator>(); }

    Ref<Animator> animator;

private:
    void Update() override {
        const bool wasTouched = isTouched;
        isTouched = Casts::OverlapBox(Owner()->Position(), size, layers);
        if (isTouched && !wasTouched) Trigger();
    }

    Vector2 size{1, 1};
    int layers = CampManager::AllCampMask;  // not the wall beside it
    bool isTouched = false;
};
const Kinds<Component>::Of<BaseDecorateController> decoration;

// Stands still until it is touched for the first time.
class BranchDecorateController : public BaseDecorateController {
public:
    void Trigger() override {
        if (!std::exchange(isFirst, false)) return BaseDecorateController::Trigger();
        animator->SetEnabled(true);
    }

protected:
    void Awake() override {
        BaseDecorateController::Awake();
        animator->SetEnabled(false);
    }

private:
    bool isFirst = true;
};
const Kinds<Component>::Of<BranchDecorateController> branch;

}  // namespace

}  // namespace vobrk
