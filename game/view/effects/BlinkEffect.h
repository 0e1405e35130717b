#pragma once
#include <functional>

#include "engine/world/Component.h"

namespace vobrk {

class SpriteBatch;

// Closes and opens the view like an eyelid. Times are in seconds, and callbacks may be empty. A new call
// replaces the one that is running.
class BlinkEffect : public Component {
public:
    using Callback = std::function<void()>;

    // Adds it to the camera when it is first used. Null if there is no camera.
    static BlinkEffect* Instance();

    void Blink(float fadeInTime, float fadeOutTime, float fadeOutDelayTime, Callback onComplete,
               Callback onFadeInComplete);
    void FadeIn(float fadeInTime, Callback onComplete);    // stays closed
    void FadeOut(float fadeOutTime, Callback onComplete);  // begins closed

    float Closed() const { return time; }  // 0 to 1

private:
    enum class State { FadingIn, FadingOut, WaitingForFadeOut, Idle };

    void Update() override;
    void Draw(SpriteBatch& batch) const;
    void Begin(State first, float closed);

    State state = State::Idle;
    float time = 0, localTime = 0;
    float fadeInTime = 0, fadeOutDelay = 0, fadeOutTime = 0;
    bool inAndOut = false;
    Callback onFadeInComplete, onFadeOutComplete;
};

}  // namespace vobrk
