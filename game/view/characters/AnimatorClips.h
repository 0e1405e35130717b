#pragma once
#include <string_view>

namespace vobrk {

class Animator;

// Lets a clip last so long, by the parameter that it is played faster by. False when there is no such clip.
bool SetAnimatorClipPlayTime(Animator& animator, std::string_view clip, std::string_view speed,
                             float seconds);

}  // namespace vobrk
