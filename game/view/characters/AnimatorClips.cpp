#include "game/view/characters/AnimatorClips.h"

#include "engine/base/Log.h"
#include "engine/view/parts/Animator.h"
#include "game/core/ParceloManager.h"

namespace vobrk::Utils {

namespace {

const AnimatorController::Clip* Find(const Animator& animator, std::string_view clipName) {
    const auto& controller = animator.Controller();
    if (!controller) return nullptr;
    return clipName.empty() ? &controller->Clips().at(0) : controller->FindClip(clipName);
}

}  // namespace

std::shared_ptr<AnimatorController> LoadController(std::string_view address) {
    std::shared_ptr<AnimatorController> found;
    Contained(address, [&] {
        found = ParceloManager::Instance()->LoadSync<AnimatorController>(address,
                                                                         UnloadChoice::UnloadWhenSceneChange);
    });
    return found;
}

bool SetAnimatorClipPlayTime(Animator& animator, std::string_view speedParam, float time,
                             std::string_view clipName) {
    const AnimatorController::Clip* clip = Find(animator, clipName);
    if (clip && time > 0) animator.SetFloat(Animator::StringToId(speedParam), clip->length / time);
    return clip;
}

float GetAnimatorClipPlayTime(const Animator& animator, std::string_view clipName) {
    const AnimatorController::Clip* clip = Find(animator, clipName);
    return clip ? clip->length : 0;
}

}  // namespace vobrk::Utils
