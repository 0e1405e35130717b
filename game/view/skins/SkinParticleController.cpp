#include "game/view/skins/SkinParticleController.h"

#include "engine/view/parts/ParticleSystem.h"
#include "engine/world/World.h"

namespace vobrk {

void SkinParticleController::OnAnimationEvent(const std::string& name, const std::string& value) {
    for (Particle& particle : particles) {
        if (particle.event != name) continue;
        UpdateParticle(particle, value);
        auto* system = particle.object->GetComponentInChildren<ParticleSystem>();
        if (system && name == "RunParticle") system->Play();
    }
}

void SkinParticleController::UpdateParticle(Particle& particle, const std::string& source) {
    SceneObject* last = particle.object.Get();
    if (last && last->IsActiveSelf()) return;
    if (last && particle.source == source) return last->SetActive(true);
    particle.object = World::Instantiate(source, Owner());
    particle.source = source;
    if (!last) particle.object->localPosition = {};
    World::Destroy(last);
}

void SkinParticleController::HideParticle() {
    for (Particle& particle : particles) {
        if (particle.object) particle.object->SetActive(false);
    }
}

}  // namespace vobrk
