#pragma once
#include <array>

#include "engine/view/parts/Animator.h"

namespace vobrk {

// Particles for a skin. Its clips ask for them by events like [0.1, "RunParticle", "^^Sparks.prefab"]. There
// is one effect for each kind of event at a time.
class SkinParticleController : public Component, public IAnimationEvents {
public:
    void OnAnimationEvent(const std::string& name, const std::string& value) override;
    void HideParticle();

private:
    struct Particle {
        std::string_view event;
        Ref<SceneObject> object;
        std::string source;  // the template that it was made from
    };
    void UpdateParticle(Particle& particle, const std::string& source);

    std::array<Particle, 4> particles{{{"IdleParticle", {}, {}},
                                       {"RunParticle", {}, {}},
                                       {"BeHitParticle", {}, {}},
                                       {"DeadParticle", {}, {}}}};
};

}  // namespace vobrk
