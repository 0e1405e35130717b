#include "game/demo/DemoFigure.h"

#include <cmath>

#include "engine/view/AudioClip.h"
#include "engine/view/SoundPlayer.h"
#include "engine/view/parts/Animator.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/view/parts/TextRenderer.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"
#include "game/demo/DemoRoom.h"

namespace vobrk {

void DemoFigure::ReadFields(FieldReader& reader) {
    reader.Read("speed", speed);
    reader.Read("health", health);
    reader.Read("hitSound", hitSound);
    reader.Read("dieSound", dieSound);
}

void DemoFigure::Awake() {
    animator = Owner()->GetComponentInChildren<Animator>();
    body = animator ? animator->GetComponent<SpriteRenderer>() : nullptr;
}

void DemoFigure::LateUpdate() {
    Vector2 place = Owner()->Position();
    if (push != Vector2()) {
        Owner()->SetPosition(DemoRoom::Walk(place, place + push * static_cast<float>(World::Time().delta)));
        push = push * 0.8f;
    }
    if (body) body->sortingOrder = static_cast<int>(-100 * place.y);
}

bool DemoFigure::IsBusy() const { return World::Time().time < busyUntil; }

void DemoFigure::Show(DemoState state, double seconds) {
    busyUntil = World::Time().time + seconds;
    if (animator) animator->SetInteger(Animator::StringToId("param"), static_cast<int>(state));
}

void DemoFigure::Walk(Vector2 way) {
    if (IsDead() || IsBusy()) return;
    float length = std::hypot(way.x, way.y);
    Show(length > 0 ? DemoState::Run : DemoState::Idle, 0);
    if (length == 0) return;
    Vector2 place = Owner()->Position();
    Owner()->SetPosition(
        DemoRoom::Walk(place, place + way * (speed / length * static_cast<float>(World::Time().delta))));
    if (body && way.x != 0) body->flipX = way.x < 0;
}

void DemoFigure::Hit(Vector2 from) {
    if (IsDead()) return;
    health--;
    Vector2 way = Owner()->Position() - from;
    push = way * (6 / std::max(0.1f, std::hypot(way.x, way.y)));
    Show(IsDead() ? DemoState::Dead : DemoState::BeHit, 0.3);
    PlaySound(IsDead() ? dieSound : hitSound);
    if (IsDead()) OnDie();
}

void DemoFigure::PlaySound(const std::string& file) {
    auto& package = AssetPackage::Default();
    if (package.ContainsLocation("^^" + file)) {
        SoundPlayer::Main().Play(package.Load<AudioClip>("^^" + file), 1, 1, false, 0);
    }
}

void DemoFigure::Say(const std::string& text) {
    SceneObject* words = World::Instantiate("^^DemoWords.prefab");
    words->SetPosition(Owner()->Position() + Vector2{0, 1.6f});
    words->GetComponent<TextRenderer>()->text = text;
}

}  // namespace vobrk
