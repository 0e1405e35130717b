#include "engine/view/parts/Animator.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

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
    ShowAll();
}

void Animator::Reset() {
    values.clear();
    layers.clear();
    if (!controller) return;
    for (auto& parameter : controller->Parameters()) values.emplace_back(parameter.id, parameter.value);
    for (auto& layer : controller->Layers()) layers.push_back({&layer, &layer.clips.front()});
}

const float* Animator::Find(int id) const {
    const auto value = std::ranges::find(values, id, &std::pair<int, float>::first);
    return value == values.end() ? nullptr : &value->second;
}

float Animator::GetFloat(int id) const {
    const float* value = Find(id);
    return value ? *value : 0;
}

void Animator::SetFloat(int id, float value) {
    float* known = Find(id);
    if (!known || *known == value) return;
    *known = value;
    for (Layer& layer : layers) layer.hasChanged = true;
}

void Animator::Play(std::string_view name, float share) {
    for (Layer& layer : layers) {
        if (auto* clip = layer.source->Find(name)) return Begin(layer, *clip, share);
    }
}

void Animator::Begin(Layer& layer, const AnimatorController::Clip& clip, float share) {
    layer.current = &clip;
    layer.time = share * clip.length;
    layer.hasChanged = false;
    Show(layer);
}

void Animator::FollowParameters() {
    std::vector<int> taken;
    for (Layer& layer : layers) {
        if (std::exchange(layer.hasChanged, false)) taken.push_back(ChooseClip(layer));
    }
    for (int trigger : taken) {
        if (float* value = Find(trigger)) *value = 0;
    }
}

int Animator::ChooseClip(Layer& layer) {
    auto holds = [&](auto& condition) { return GetFloat(condition.first) == condition.second; };
    const AnimatorController::Clip* wanted = nullptr;
    for (auto& clip : layer.source->clips) {
        if (clip.when.empty() || !std::all_of(clip.when.begin(), clip.when.end(), holds)) continue;
        if (clip.trigger) {
            Begin(layer, clip);
            return clip.trigger;
        }
        if (!wanted) wanted = &clip;
    }
    if (wanted && wanted != layer.current) Begin(layer, *wanted);
    return 0;
}

void Animator::Step(float seconds) {
    FollowParameters();
    struct Played {
        const AnimatorController::Clip& clip;
        float from, to;
    };
    std::vector<Played> heard;
    for (Layer& layer : layers) {
        const AnimatorController::Clip& clip = *layer.current;
        float from = layer.time;
        float to = layer.time += seconds * speed * (clip.speed ? GetFloat(clip.speed) : 1);
        if (clip.loop) {
            layer.time = std::fmod(layer.time, clip.length);
        } else if (layer.time >= clip.length && !clip.next.empty()) {
            Begin(layer, *layer.source->Find(clip.next));
        }
        Show(layer);
        if (!clip.events.empty()) heard.push_back({clip, from, to});
    }
    auto kept = controller;  // whoever hears an event may change it
    for (const Played& played : heard) RaiseEvents(played.clip, played.from, played.to);
}

void Animator::RaiseEvents(const AnimatorController::Clip& clip, float from, float to) {
    for (auto& event : clip.events) {
        bool isDue = from <= event.at && event.at < to;
        bool isDueAgain = clip.loop && event.at + clip.length < to;
        if (!isDue && !isDueAgain) continue;
        for (auto* part : Owner()->GetComponents<IAnimationEvents>())
            Contained("animation event", [&] { part->OnAnimationEvent(event.name, event.value); });
    }
}

float Animator::Share(int layer) const {
    const Layer* shown = layer < LayerCount() ? &layers[layer] : nullptr;
    return shown ? std::clamp(shown->time / shown->current->length, 0.0f, 1.0f) : 0;
}

void Animator::Update() { Step(static_cast<float>(World::Time().delta)); }

void Animator::ShowAll() {
    for (const Layer& layer : layers) Show(layer);
}

void Animator::Show(const Layer& layer) {
    if (!Owner()) return;
    const std::string& child = layer.source->on;
    SceneObject* object = child.empty() ? Owner() : Owner()->Find(child);
    const AnimatorController::Clip& clip = *layer.current;
    if (!object || clip.sprites.empty()) return;
    float share = std::clamp(layer.time / clip.length, 0.0f, 1.0f);
    size_t count = clip.sprites.size();
    const float wave = std::sin(share * std::numbers::pi_v<float>);
    const float bent = std::min(share * 4, 1.0f);
    ShowSprite(*object, clip.sprites[std::min(static_cast<size_t>(share * count), count - 1)],
               {clip.hop * wave, clip.breath * wave * wave + clip.lean.y * bent, clip.lean.x * bent});
}

void Animator::ShowSprite(SceneObject& object, const std::shared_ptr<const Sprite>& sprite,
                          const SpritePose& pose) {
    auto* renderer = object.GetComponent<SpriteRenderer>();
    if (!renderer) return;
    renderer->sprite = sprite;
    renderer->pose = pose;
}

void Animator::ReadFields(FieldReader& reader) {
    reader.Read("speed", speed);
    std::shared_ptr<AnimatorController> wanted;
    if (reader.Read("controller", wanted)) SetController(wanted);
}

}  // namespace vobrk
