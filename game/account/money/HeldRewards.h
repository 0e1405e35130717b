#pragma once

namespace vobrk {

// What a small game wins waits until its animation is over; what it costs counts at once. Without a game on
// screen nothing waits.
//     void OnShow() override { …; HeldRewards::Begin(); }
//     HeldRewards::Release();                              // after each animation
//     void OnHide() override { HeldRewards::End(); }       // gives what still waits
struct HeldRewards {
    static void Begin();
    static void Release();
    static void End();
};

}  // namespace vobrk
