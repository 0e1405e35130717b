#include <algorithm>
#include <vector>

#include "engine/base/Kinds.h"
#include "engine/view/parts/ParticleSystem.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {

// Lets particles rise along a stretched sprite: the longer the sprite, the more particles.
class ChainBulletParticleRenderController : public Component {
protected:
    void ReadFields(FieldReader& reader) override { reader.Read("childParticles", childParticles); }
    void Start() override {
        spriteRenderer = GetComponent<SpriteRenderer>();
        for (auto& particles : childParticles) rates.push_back(particles->rate);
    }

private:
    void LateUpdate() override {
        if (!spriteRenderer) return;
        for (size_t i = 0; i < rates.size(); i++) {
            if (!childParticles[i]) continue;
            childParticles[i]->rate = rates[i] * spriteRenderer->size.x;
            childParticles[i]->area = spriteRenderer->size;
        }
    }

    Ref<SpriteRenderer> spriteRenderer;
    std::vector<Ref<ParticleSystem>> childParticles;
    std::vector<float> rates;  // for a sprite one unit wide
};
const Kinds<Component>::Of<ChainBulletParticleRenderController> registered;

}  // namespace

}  // namespace vobrk
