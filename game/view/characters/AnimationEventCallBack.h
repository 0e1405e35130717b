#pragma once
#include <functional>

#include "engine/view/parts/Animator.h"

namespace vobrk {

// Beside an animator whose body belongs to an object further up: hands on what its clips say by
// [0.2, "AnimationEvent", "1"].
class AnimationEventCallBack : public Component, public IAnimationEvents {
public:
    std::function<void(int code)> onAnimationEvent;
    void OnAnimationEvent(const std::string& name, const std::string& value) override;
};

}  // namespace vobrk
