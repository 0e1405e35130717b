#pragma once
#include <functional>
#include <string>

#include "engine/base/FP.h"
#include "engine/base/Kept.h"
#include "engine/base/LvVector2.h"

namespace vobrk {

// What the simulation says to the screen. Nothing comes back, and without a screen nothing happens.
class Notices {
public:
    static void Toast(const std::string& text) { Say(screen->toast, text); }
    // Opens the panel of this class name; `data` is what it needs to know, as text.
    static void OpenPanel(const std::string& name, const std::string& data = {}) {
        Say(screen->openPanel, name, data);
    }
    static void ShakeCamera(FP seconds, FP range, FP frequency) {
        Say(screen->shakeCamera, seconds, range, frequency);
    }
    // Closes the picture and opens it again, like an eyelid.
    static void Blink(FP closeSeconds, FP closedSeconds, FP openSeconds) {
        Say(screen->blink, closeSeconds, closedSeconds, openSeconds);
    }
    static void Mask(const std::string& name, bool isShow) { Say(screen->mask, name, isShow); }

    struct Screen {
        std::function<void(const std::string& text)> toast;
        std::function<void(const std::string& name, const std::string& data)> openPanel;
        std::function<void(FP seconds, FP range, FP frequency)> shakeCamera;
        std::function<void(FP closeSeconds, FP closedSeconds, FP openSeconds)> blink;
        std::function<void(const std::string& name, bool isShow)> mask;
    };
    static inline Kept<Screen> screen{Lifetime::Process};

private:
    template <class... Params, class... Args>
    static void Say(const std::function<void(Params...)>& listener, const Args&... args) {
        if (listener) listener(args...);
    }
};

}  // namespace vobrk
