#include "engine/ui/parts/ImageAnimator.h"

#include "engine/base/Kinds.h"
#include "engine/ui/Widget.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<ImageAnimator> registered;
}

void ImageAnimator::ShowSprite(SceneObject& object, const std::shared_ptr<const Sprite>& sprite,
                               const SpritePose& /*pose*/) {
    if (auto* image = object.GetComponent<Widget>()) image->SetSprite(sprite);
}

}  // namespace vobrk
