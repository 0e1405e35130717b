#include "game/hud/touch/UIButtonMask.h"

#include "engine/base/Kinds.h"
#include "engine/base/Text.h"
#include "engine/ui/Animate.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<UIButtonMask> registered;
}

void UIButtonMask::Awake() {
    BindElements(Owner());
    PressImage->alpha = 0;
    Mask->fillsVertically = ComboMask->fillsVertically = true;
}

void UIButtonMask::Update() {
    const Time time = getMaskSkillTime ? getMaskSkillTime() : Time();
    const bool wasCooling = std::exchange(isCooling, time.remaining > 0);
    if (isCooling) {
        Mask->fillAmount = time.total > 0 ? time.remaining / time.total : 1;
        Cooling->text =
            time.remaining >= 10 ? Text("{0:.0f}", time.remaining) : Text("{0:.1f}", time.remaining);
    }
    if (wasCooling != isCooling) {
        Mask->SetActive(isCooling);
        Cooling->SetActive(isCooling);
        if (wasCooling && getMaskSkillTime) Flash();
    }
    const float combo = getComboMaskFillAmount && !isCooling ? getComboMaskFillAmount() : 0;
    ComboMask->fillAmount = combo;
    ComboMask->SetActive(combo > 0);
}

void UIButtonMask::Flash() {
    constexpr float seconds = 0.3f;
    SceneObject& flash = *PressImage->Owner();
    Animate::Fade(flash, 1, seconds)->OnComplete([object = Ref<SceneObject>(&flash)] {
        if (object) Animate::Fade(*object, 0, seconds)->SetDelay(seconds);
    });
    Animate::Scale(flash, {1.2f, 1.2f}, seconds)->OnComplete([object = Ref<SceneObject>(&flash)] {
        if (object) Animate::Scale(*object, {1, 1}, seconds)->SetDelay(seconds);
    });
}

}  // namespace vobrk
