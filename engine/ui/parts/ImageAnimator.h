#pragma once
#include "engine/view/parts/Animator.h"

namespace vobrk {

// An animator of a panel's pictures.
class ImageAnimator : public Animator {
protected:
    void ShowSprite(SceneObject& object, const std::shared_ptr<const Sprite>& sprite,
                    const SpritePose& pose) override;
};

}  // namespace vobrk
