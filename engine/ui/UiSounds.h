#pragma once
#include <string>

namespace vobrk {

// Sounds of buttons, by name. The module that knows the game's sounds fills it in.
class UiSounds {
public:
    inline static void (*play)(const std::string& name) = nullptr;
    static void Play(const std::string& name) {
        if (play && !name.empty()) play(name);
    }
};

}  // namespace vobrk
