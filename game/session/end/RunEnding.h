#pragma once
#include <functional>

#include "engine/base/Kept.h"
#include "engine/world/Component.h"

namespace vobrk {

// How a run that is settled ends on the screen, and the ways out of it.
class RunEnding : public Component {
public:
    static void Init();  // once, when the game starts

    static void Leave();   // home
    static void Settle();  // settles what it has brought so far; the town shows that
    static void GiveUp();  // from anywhere in the run: settles what it has brought so far, and leaves
    static void BeOut();   // the others have thrown this player out

    // Tells the player how the run ended and leads on. If this is empty, the HUD or a dialog does so.
    static inline Kept<std::function<void(bool isWon)>> show{Lifetime::Process};

protected:
    void Awake() override;
    void Update() override;

private:
    void Show(bool isWon);

    bool isOut = false;
};

}  // namespace vobrk
