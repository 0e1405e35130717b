#pragma once
#include <functional>
#include <string>

#include "engine/base/Kept.h"
#include "game/protocol/messages/SettlementMessages.h"

namespace vobrk {

// What panels show of a run that has ended, and the way out of it.
struct RunResults {
    // Filled by the session.
    std::function<C2S_Count()> countProtocol = [] { return C2S_Count(); };  // the scene's settlement
    std::function<bool()> isCredited = [] {
        return false;
    };                                                      // whether the account gets them; not for replays
    std::function<void()> leave = [] {};                    // home
    std::function<void(const std::string& picture)> share;  // by the channel; none: it stays on the device

    // The panel that the results begin with. Empty: there is none, and the code that ends the run takes the
    // player home.
    static std::string FirstPanel();
    // Goes from there to what the run has earned or, if that has been shown, home.
    static void GoOn();
    static std::string GoOnText();
};
inline Kept<RunResults> runResults{Lifetime::Process};

}  // namespace vobrk
