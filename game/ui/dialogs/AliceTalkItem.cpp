#include "game/ui/dialogs/AliceTalkItem.h"

#include "engine/ui/Animate.h"
#include "engine/view/parts/Animator.h"

namespace vobrk {

namespace {
constexpr float openingTime = 0.3f, typingTime = 1;
}

void AliceTalkItem::Show(const std::string& str) {
    auto* headAnim = headImage->GetComponent<Animator>();
    if (headAnim) headAnim->SetEnabled(true);
    if (!std::exchange(isShow, true)) ScaleTo(1);
    if (textTween) textTween->Kill();
    text->text.clear();
    textTween = Animate::Type(*text, str, typingTime);
    textTween->SetDelay(isShowed() ? 0 : openingTime)->OnComplete([headAnim] {
        if (headAnim) headAnim->SetEnabled(false);
    });
}

void AliceTalkItem::Hide(bool instant) {
    if (!std::exchange(isShow, false)) return;
    if (textTween) textTween->Kill(true);
    ScaleTo(0);
    if (instant) scaleTween->Complete();
}

void AliceTalkItem::ScaleTo(float scale) {
    if (scaleTween) scaleTween->Kill(true);
    scaleTween = Animate::Scale(*Root(), {scale, scale}, openingTime);
}

}  // namespace vobrk
