#pragma once
#include <functional>

#include "engine/view/parts/Animator.h"

namespace vobrk {

// Sits beside an animator whose body belongs to an object further up, and passes on the events of its clips,
// such as [0.2, "AnimationEvent", "1"].
class AnimationEventCallBack : public Component, public IAnimationEvents {
public:
    std::function<void(int code)> onAnimationEvent;
    void OnAnimationEvent(const std::string& name, const std::string& value) override;
};

}  // namespace vobrk
