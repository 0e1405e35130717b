#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Listeners.h"
#include "engine/base/Vector2.h"

namespace vobrk {

enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InExpo,
    OutExpo,
    InOutExpo,
    InBack,
    OutBack,
    InOutBack,
    OutElastic,
    OutBounce
};
float Eased(Ease ease, float share);

class Tween;
using TweenPtr = std::shared_ptr<Tween>;

// Changes values of shown things over time: one change, or a sequence of them. It plays
// from its next frame on, ends with its owner, and is forgotten when it has ended unless
// somebody holds it to play it again.
//     Tween::To<float>(this, [=] { return box->alpha; }, [=](float a) { box->alpha = a; }, 1, 0.3f)
//         ->SetEase(Ease::OutBack)->OnComplete([=] { … });
class Tween : public std::enable_shared_from_this<Tween> {
public:
    template <class T>
    static TweenPtr To(Object* owner, std::function<T()> get, std::function<void(T)> set, T end,
                       float seconds);

    // Calls `apply` with the eased share, from 0 to 1.
    static TweenPtr Share(Object* owner, float seconds, std::function<void(float)> apply);
    static TweenPtr Sequence(Object* owner);

    // For sequences. What is put in belongs to the sequence from then on.
    Tween* Append(const TweenPtr& tween) { return Insert(length, tween); }
    Tween* Insert(float at, const TweenPtr& tween);
    Tween* AppendInterval(float seconds);
    Tween* AppendCallback(std::function<void()> call);

    Tween* SetEase(Ease ease);
    Tween* SetDelay(float seconds);
    Tween* SetLoops(int count);         // each from the same beginning; below 0: for ever
    Tween* SetRelative(bool relative);  // ends are added to where things stand at the beginning
    Tween* SetAutoKill(bool autoKill);  // off: stays where it ended, to be rewound and played again
    Tween* SetUnscaled(bool unscaled);  // goes on while the game's time stands still
    Tween* OnComplete(std::function<void()> call);

    void Play() { isPlaying = true; }
    void Pause() { isPlaying = false; }
    void Rewind();  // to the beginning, its delay included; stays paused
    void Complete(bool withCallbacks = true);
    void Kill(bool complete = false);
    bool IsPlaying() const { return isPlaying && !isDead; }
    bool IsDead() const { return isDead; }
    float Length() const { return length; }
    static int Count();  // of all there are

private:
    friend class TweenRunner;

    struct Step {
        float at = 0;
        float length = 0;
        Ease ease = Ease::OutQuad;
        std::function<void(bool relative)> begin;  // notes where things stand
        std::function<void(float)> apply;
        bool hasBegun = false;
        bool hasEnded = false;
    };

    explicit Tween(Object* owner);
    static TweenPtr Make(Object* owner);
    void Advance(float seconds);
    void ShowAt(float time, bool withCallbacks = true);
    void ShowBeginning();
    void End(bool withCallbacks = true);

    std::vector<Step> steps;
    std::vector<std::function<void()>> completed;
    ObjectId owner;
    bool hasOwner = false;
    float length = 0;
    float delay = 0;
    float time = 0;  // since the delay began
    int loops = 1;
    int loopsDone = 0;
    bool relative = false;
    bool autoKill = true;
    bool unscaled = false;
    bool isPlaying = true;
    bool isDead = false;
};

template <class T>
T Blend(T from, T to, float share) {
    return from + (to - from) * share;
}

template <class T>
TweenPtr Tween::To(Object* owner, std::function<T()> get, std::function<void(T)> set, T end, float seconds) {
    auto from = std::make_shared<std::pair<T, T>>();
    TweenPtr tween =
        Share(owner, seconds, [from, set](float share) { set(Blend(from->first, from->second, share)); });
    tween->steps[0].begin = [from, get, end](bool relative) {
        from->first = get();
        from->second = relative ? from->first + end : end;
    };
    return tween;
}

}  // namespace vobrk
