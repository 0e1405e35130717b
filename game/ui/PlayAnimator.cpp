#include "game/ui/PlayAnimator.h"

#include "engine/base/Log.h"
#include "engine/ui/Widget.h"
#include "engine/view/parts/Animator.h"
#include "game/core/ParceloManager.h"

namespace vobrk {

void PlayAnimator(const Widget& element, const std::string& controller) {
    auto* animator = element.GetComponent<Animator>();
    if (!animator) return;
    std::shared_ptr<AnimatorController> wanted;
    Contained(controller, [&] {
        if (!controller.empty())
            wanted = ParceloManager::Instance()->LoadSync<AnimatorController>(
                controller, UnloadChoice::UnloadWhenSceneChange);
    });
    if (wanted != animator->Controller()) animator->SetController(wanted);
}

}  // namespace vobrk
