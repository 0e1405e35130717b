#pragma once

namespace vobrk {

// Rewards of a small game are shown when its animation is over. The account has them at once, since the
// server may send the whole account in between. If no game is on screen, nothing waits.
//     void OnShow() override { …; HeldRewards::Begin(); }
//     HeldRewards::Release();                              // after each animation
//     void OnHide() override { HeldRewards::End(); }       // shows what still waits
struct HeldRewards {
    static void Begin();
    static void Release();
    static void End();
};

}  // namespace vobrk
