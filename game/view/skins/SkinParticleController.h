#pragma once
#include <array>

#include "engine/view/parts/Animator.h"

namespace vobrk {

// Particles that the clips of a skin ask for by [0.1, "RunParticle", "^^Sparks.prefab"]: one of a kind at a
// time.
class SkinParticleController : public Component, public IAnimationEvents {
public:
    void OnAnimationEvent(const std::string& name, const std::string& value) override;
    void HideParticle();

private:
    struct Particle {
        std::string_view event;
        Ref<SceneObject> object;
        std::string source;  // what it was made from
    };
    void UpdateParticle(Particle& particle, const std::string& source);

    std::array<Particle, 4> particles{{{"IdleParticle", {}, {}},
                                       {"RunParticle", {}, {}},
                                       {"BeHitParticle", {}, {}},
                                       {"DeadParticle", {}, {}}}};
};

}  // namespace vobrk
