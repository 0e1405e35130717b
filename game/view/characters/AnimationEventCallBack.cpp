#include "game/view/characters/AnimationEventCallBack.h"

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Kinds.h"

namespace vobrk {

static const Kinds<Component>::Of<AnimationEventCallBack> registered;

void AnimationEventCallBack::OnAnimationEvent(const std::string& name, const std::string& value) {
    if (name == "AnimationEvent" && onAnimationEvent) onAnimationEvent(BaseTypeTranslate::ToInt(value));
}

}  // namespace vobrk
