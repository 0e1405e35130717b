#include "engine/view/parts/ParticleSystem.h"

#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/view/ColorText.h"
#include "engine/view/SpriteAtlas.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<ParticleSystem> registered;
}

void ParticleSystem::Play() {
    isPlaying = true;
    played = 0;
    owed = static_cast<float>(burst);  // they begin where the object has been put by then
}

float ParticleSystem::Between(float from, float to) {
    return std::uniform_real_distribution<float>(0, 1)(random) * (to - from) + from;
}

void ParticleSystem::Emit(int count) {
    Affine place = Owner()->Place();
    for (int i = 0; i < count; i++) {
        float degrees = angle + Between(-spread / 2, spread / 2), pace = Between(speed.x, speed.y);
        Vector2 start{Between(-area.x / 2, area.x / 2), Between(-area.y / 2, area.y / 2)};
        Vector2 way = Affine::Of({}, degrees).right * pace;
        particles.push_back({place * start, place.Turn(way), 0, Between(lifetime.x, lifetime.y)});
    }
}

void ParticleSystem::Update() {
    auto delta = static_cast<float>(World::Time().delta);
    for (Particle& particle : particles) {
        particle.age += delta;
        particle.way.y -= gravity * delta;
        particle.place = particle.place + particle.way * delta;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
    if (!isPlaying) return;
    played += delta;
    if (seconds > 0 && played >= seconds) isPlaying = false;
    owed += rate * delta;
    Emit(static_cast<int>(owed));
    owed -= std::floor(owed);
}

void ParticleSystem::Draw(SpriteBatch& batch, const Affine&) {
    for (const Particle& particle : particles) {
        float share = particle.age / particle.lifetime;
        float wide = size.x + (size.y - size.x) * share;
        auto mix = [share](float from, float to) { return from + (to - from) * share; };
        Color shown{mix(color.r, endColor.r), mix(color.g, endColor.g), mix(color.b, endColor.b),
                    mix(color.a, endColor.a)};
        if (sprite) {
            float scale = wide / std::max(sprite->Bounds().width, 0.001f);
            batch.Add(*sprite, Affine::Of(particle.place, 0, {scale, scale}),
                      {.color = Faded(shown), .shading = ShadingNow()}, Order());
        } else {
            batch.AddBox({-wide / 2, -wide / 2, wide, wide}, Affine::Of(particle.place, 0), Shaded(shown),
                         Order());
        }
    }
}

void ParticleSystem::ReadFields(FieldReader& reader) {
    const bool fades = endColor == color.WithAlpha(0);
    Renderer::ReadFields(reader);
    std::string path;
    if (reader.Read("sprite", path)) sprite = SpriteAtlas::Find(path);
    reader.Read("rate", rate);
    reader.Read("burst", burst);
    reader.Read("seconds", seconds);
    reader.Read("lifetime", lifetime);
    reader.Read("speed", speed);
    reader.Read("angle", angle);
    reader.Read("spread", spread);
    reader.Read("gravity", gravity);
    reader.Read("area", area);
    reader.Read("size", size);
    if (fades) endColor = color.WithAlpha(0);
    ReadColor(reader, "endColor", endColor);
}

}  // namespace vobrk
