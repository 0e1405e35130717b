#include "engine/view/parts/Animator.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<Animator> registered;
}

int Animator::StringToId(std::string_view name) {
    uint32_t hash = 2166136261u;
    for (unsigned char byte : name) hash = (hash ^ byte) * 16777619u;
    return static_cast<int>(hash);
}

void Animator::SetController(std::shared_ptr<AnimatorController> newController) {
    controller = std::move(newController);
    Reset();
    Show();
}

void Animator::Reset() {
    values.clear();
    current = nullptr;
    time = 0;
    if (!controller) return;
    for (auto& parameter : controller->Parameters()) values[parameter.id] = parameter.value;
    current = &controller->Clips().front();
    hasChanged = true;
}

float Animator::GetFloat(int id) const {
    auto value = values.find(id);
    return value == values.end() ? 0 : value->second;
}

void Animator::SetFloat(int id, float value) {
    auto known = values.find(id);
    if (known == values.end() || known->second == value) return;
    known->second = value;
    hasChanged = true;
}

void Animator::Play(std::string_view name, float share) {
    const auto* clip = controller ? controller->FindClip(name) : nullptr;
    if (clip) Begin(*clip, share);
}

void Animator::Begin(const AnimatorController::Clip& clip, float share) {
    current = &clip;
    time = share * clip.length;
    hasChanged = false;
    Show();
}

void Animator::FollowParameters() {
    hasChanged = false;
    auto holds = [&](auto& condition) { return GetFloat(condition.first) == condition.second; };
    const AnimatorController::Clip* wanted = nullptr;
    for (auto& clip : controller->Clips()) {
        if (clip.when.empty() || !std::all_of(clip.when.begin(), clip.when.end(), holds)) continue;
        if (clip.trigger) {
            values[clip.trigger] = 0;
            return Begin(clip, 0);
        }
        if (!wanted) wanted = &clip;
    }
    if (wanted && wanted != current) Begin(*wanted, 0);
}

void Animator::Step(float seconds) {
    if (!controller) return;
    if (hasChanged) FollowParameters();
    const AnimatorController::Clip& played = *current;
    float from = time, to = time += seconds * speed * (current->speed ? GetFloat(current->speed) : 1);
    if (current->loop) {
        time = std::fmod(time, current->length);
    } else if (time >= current->length && !current->next.empty()) {
        Begin(*controller->FindClip(current->next), 0);
    }
    Show();
    RaiseEvents(played, from, to);
}

void Animator::RaiseEvents(const AnimatorController::Clip& clip, float from, float to) {
    auto kept = controller;  // whoever hears an event may change it
    for (auto& event : clip.events) {
        bool isDue = from <= event.at && event.at < to;
        bool isDueAgain = clip.loop && event.at + clip.length < to;
        if (!isDue && !isDueAgain) continue;
        for (auto* part : Owner()->GetComponents<IAnimationEvents>())
            Contained("animation event", [&] { part->OnAnimationEvent(event.name, event.value); });
    }
}

void Animator::Update() { Step(static_cast<float>(World::Time().delta)); }

void Animator::Show() {
    auto* renderer = Owner() ? Owner()->GetComponent<SpriteRenderer>() : nullptr;
    if (!renderer || !current) return;
    float share = std::clamp(time / current->length, 0.0f, 1.0f);
    size_t count = current->sprites.size();
    renderer->sprite = current->sprites[std::min(static_cast<size_t>(share * count), count - 1)];
    renderer->lift = current->hop * std::sin(share * std::numbers::pi_v<float>);
}

void Animator::ReadFields(FieldReader& reader) {
    reader.Read("speed", speed);
    std::shared_ptr<AnimatorController> wanted;
    if (reader.Read("controller", wanted)) SetController(wanted);
}

}  // namespace vobrk
