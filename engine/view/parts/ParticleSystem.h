#pragma once
#include <memory>
#include <random>
#include <vector>

#include "engine/view/Sprite.h"
#include "engine/view/parts/Renderer.h"

namespace vobrk {

// Many small pictures that fly out and fade. They stay where they were sent, however the object moves.
class ParticleSystem : public Renderer {
public:
    std::shared_ptr<const Sprite> sprite;  // none: small squares
    float rate = 10;                       // new ones a second
    int burst = 0;                         // at once as it begins to play
    float seconds = 0;                     // how long new ones come; 0: until stopped
    Vector2 lifetime{0.5f, 1};             // from, to
    Vector2 speed{1, 2};                   // from, to
    float angle = 90;                      // the middle of their directions
    float spread = 360;
    float gravity = 0;
    Vector2 area;                // they begin anywhere in this rectangle
    Vector2 size{0.2f, 0};       // at the start and at the end
    Color endColor{1, 1, 1, 0};  // they fade, unless it is given

    void Play();
    void Stop() { isPlaying = false; }  // those on their way go on
    bool IsPlaying() const { return isPlaying; }

    void Draw(SpriteBatch& batch, const Affine& place) override;
    std::string Describe() const override { return std::to_string(particles.size()) + " particles"; }

protected:
    void ReadFields(FieldReader& reader) override;
    void OnEnable() override {
        Renderer::OnEnable();
        Play();
    }
    void OnDisable() override {
        Renderer::OnDisable();
        particles.clear();
    }

private:
    struct Particle {
        Vector2 place, way;
        float age, lifetime;
    };
    void Update() override;
    void Emit(int count);
    float Between(float from, float to);

    std::vector<Particle> particles;
    std::minstd_rand random;
    bool isPlaying = false;
    float played = 0;
    float owed = 0;  // parts of a particle
};

}  // namespace vobrk
