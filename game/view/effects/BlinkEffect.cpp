#include "game/view/effects/BlinkEffect.h"

#include <algorithm>
#include <utility>

#include "engine/view/SpriteBatch.h"
#include "engine/view/parts/Camera.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/World.h"
#include "game/core/ComponentUtils.h"

namespace vobrk {

namespace {

void Call(BlinkEffect::Callback& callback) {
    if (auto call = std::exchange(callback, nullptr)) call();
}

float Share(float now, float whole) { return whole > 0 ? std::clamp(now / whole, 0.0f, 1.0f) : 1; }

}  // namespace

BlinkEffect* BlinkEffect::Instance() {
    static const bool isDrawn = [] {
        Stage::AddFront([](SpriteBatch& batch) {
            Camera* camera = Camera::Main();
            auto* blink = camera ? camera->GetComponent<BlinkEffect>() : nullptr;
            if (blink && blink->time > 0) blink->Draw(batch);
        });
        return true;
    }();
    Camera* camera = Camera::Main();
    return isDrawn && camera ? PluginUtils::GetOrAddComponent<BlinkEffect>(camera->Owner()) : nullptr;
}

void BlinkEffect::Blink(float fadeInTime, float fadeOutTime, float fadeOutDelayTime, Callback onComplete,
                        Callback onFadeInComplete) {
    this->fadeInTime = fadeInTime;
    this->fadeOutTime = fadeOutTime;
    fadeOutDelay = fadeOutDelayTime;
    inAndOut = true;
    this->onFadeInComplete = std::move(onFadeInComplete);
    onFadeOutComplete = std::move(onComplete);
    Begin(State::FadingIn, 0);
}

void BlinkEffect::FadeIn(float fadeInTime, Callback onComplete) {
    Blink(fadeInTime, 0, 0, nullptr, std::move(onComplete));
    inAndOut = false;
}

void BlinkEffect::FadeOut(float fadeOutTime, Callback onComplete) {
    Blink(0, fadeOutTime, 0, std::move(onComplete), nullptr);
    Begin(State::FadingOut, 1);
}

void BlinkEffect::Begin(State first, float closed) {
    state = first;
    time = closed;
    localTime = 0;
}

void BlinkEffect::Update() {
    localTime += static_cast<float>(World::Time().delta);
    switch (state) {
        case State::FadingIn:
            time = Share(localTime, fadeInTime);
            if (localTime <= fadeInTime) break;
            Begin(!inAndOut           ? State::Idle
                  : fadeOutDelay != 0 ? State::WaitingForFadeOut
                                      : State::FadingOut,
                  1);
            Call(onFadeInComplete);
            break;
        case State::WaitingForFadeOut:
            if (localTime > fadeOutDelay) Begin(State::FadingOut, 1);
            break;
        case State::FadingOut:
            time = 1 - Share(localTime, fadeOutTime);
            if (localTime <= fadeOutTime) break;
            Begin(State::Idle, 0);
            Call(onFadeOutComplete);
            break;
        case State::Idle:
            break;
    }
}

// Draws two lids that meet in the middle, lower at the sides, with a soft edge.
void BlinkEffect::Draw(SpriteBatch& batch) const {
    constexpr int strips = 64, edges = 6;
    constexpr float bend = 0.3f, softness = 0.08f;
    const Vector2 screen = Stage::TheScreen().Size();
    const float width = screen.x / strips, half = screen.y / 2;
    const DrawOrder order{.layer = 254};
    for (int strip = 0; strip < strips; strip++) {
        const float side = (strip + 0.5f) / strips * 2 - 1;
        const float open = (1 - time) * (1 + bend + softness) - bend * side * side;
        for (int edge = 0; edge <= edges; edge++) {
            const float gap = std::max(open - softness * edge / edges, 0.0f) * half;
            if (gap >= half) continue;
            const Color color{0, 0, 0, edge == 0 ? 1 : 0.3f};
            batch.AddBox({strip * width, 0, width, half - gap}, {}, color, order);
            batch.AddBox({strip * width, half + gap, width, half - gap}, {}, color, order);
        }
    }
}

}  // namespace vobrk
