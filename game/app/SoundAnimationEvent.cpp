#include "engine/base/Kinds.h"
#include "engine/view/parts/Animator.h"
#include "game/core/AudioClipManager.h"

namespace vobrk {

namespace {

// Lets clips play sounds: [0.2, "PlayEffectSound", "Step"].
class SoundAnimationEvent : public Component, public IAnimationEvents {
public:
    void OnAnimationEvent(const std::string& name, const std::string& value) override {
        if (name == "PlayEffectSound") AudioClipManager::PlayEffectSound(value);
    }
};
const Kinds<Component>::Of<SoundAnimationEvent> registered;

}  // namespace

}  // namespace vobrk
