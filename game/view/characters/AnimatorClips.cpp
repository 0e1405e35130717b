#include "game/view/characters/AnimatorClips.h"

#include "engine/view/parts/Animator.h"

namespace vobrk {

bool SetAnimatorClipPlayTime(Animator& animator, std::string_view clip, std::string_view speed,
                             float seconds) {
    const auto& controller = animator.Controller();
    const AnimatorController::Clip* found = controller ? controller->FindClip(clip) : nullptr;
    if (found && seconds > 0) animator.SetFloat(Animator::StringToId(speed), found->length / seconds);
    return found;
}

}  // namespace vobrk
