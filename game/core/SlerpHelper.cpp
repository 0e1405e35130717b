#include "game/core/SlerpHelper.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace vobrk {

void SlerpHelper::Init(Vector2 from, Vector2 to, float newDuration, float centerLocalY, float delayTime,
                       std::function<void(Vector2)> update, std::function<void()> finish) {
    Vector2 chord = to - from;
    float length = std::hypot(chord.x, chord.y);
    center = (from + to) * 0.5f;
    if (length > 0.00001f) center = center + Vector2{-chord.y, chord.x} * (centerLocalY / length);
    start = from - center;
    end = to - center;
    curTime = 0;
    beginTime = delayTime;
    duration = newDuration;
    curValue = from;
    isFirstFinish = true;
    updateAction = std::move(update);
    finishAction = std::move(finish);
}

SlerpHelper::State SlerpHelper::Update(float deltaTime) {
    curTime += deltaTime;
    if (curTime < beginTime) return State::Waiting;
    if (curTime < beginTime + duration) {
        curValue = At((curTime - beginTime) / duration);
        if (updateAction) updateAction(curValue);
        return State::Running;
    }
    if (std::exchange(isFirstFinish, false)) {
        curValue = center + end;
        if (updateAction) updateAction(curValue);
        if (finishAction) finishAction();
    }
    return State::Finish;
}

// The direction turns evenly, the short way round, while the length changes evenly.
Vector2 SlerpHelper::At(float share) const {
    float from = std::atan2(start.y, start.x);
    float turn = std::remainder(std::atan2(end.y, end.x) - from, 2 * std::numbers::pi_v<float>);
    float length = std::lerp(std::hypot(start.x, start.y), std::hypot(end.x, end.y), share);
    return center + Vector2{std::cos(from + turn * share), std::sin(from + turn * share)} * length;
}

}  // namespace vobrk
