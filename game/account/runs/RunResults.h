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
    };                                                      // the account gets it: nothing comes of a replay
    std::function<void()> leave = [] {};                    // home
    std::function<void(const std::string& picture)> share;  // by the channel; none: it stays on the device

    // The panel that the results begin with. Empty: this mode has none, and whoever ends the run leads home.
    static std::string FirstPanel();
    // From there to what the run has earned, or home where that has been shown.
    static void GoOn();
    static std::string GoOnText();
};
inline Kept<RunResults> runResults{Lifetime::Process};

}  // namespace vobrk
