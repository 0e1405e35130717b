#pragma once

namespace vobrk {

// The buttons of the game, in the order in which a tick looks at them.
enum class ButtonName {
    Button1,  // attack
    Button5,  // the weapon's special skill
    Button3,
    Button4,
    Button8,
    Button9,
    Button10,
    Button11,
    Button12,
    Button13,
    Button14,
    Button6,   // reload
    Button7,   // take, talk, change weapons
    Button15,  // go through a gate
    Button16,
    Button17,  // lock the weapon
};
inline constexpr int ButtonCount = 16;

}  // namespace vobrk
