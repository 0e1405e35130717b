#pragma once
#include <functional>

#include "engine/base/Vector2.h"

namespace vobrk {

// Moves a place along a circular arc, frame by frame.
class SlerpHelper {
public:
    enum class State { Waiting, Running, Finish };

    // The arc's centre lies `centerLocalY` to the left of the middle between start and end.
    void Init(Vector2 start, Vector2 end, float duration, float centerLocalY, float delayTime,
              std::function<void(Vector2)> updateAction, std::function<void()> finishAction);
    State Update(float deltaTime);

    Vector2 curValue;

private:
    Vector2 At(float share) const;

    Vector2 start, end;  // seen from the centre
    Vector2 center;
    float curTime = 0, beginTime = 0, duration = 0;
    std::function<void(Vector2)> updateAction;
    std::function<void()> finishAction;
    bool isFirstFinish = true;
};

}  // namespace vobrk
