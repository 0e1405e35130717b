#pragma once
#include <memory>
#include <string_view>

namespace vobrk {

class Animator;
class AnimatorController;

namespace Utils {

// None when it can't be read, which is logged: what calls here goes on all the same.
std::shared_ptr<AnimatorController> LoadController(std::string_view address);

// Lets a clip last so long, by the parameter that it is played faster by. False when there is no such clip;
// without a name it is the first.
bool SetAnimatorClipPlayTime(Animator& animator, std::string_view speedParam, float time,
                             std::string_view clipName = {});
float GetAnimatorClipPlayTime(const Animator& animator, std::string_view clipName = {});  // 0: no such clip

}  // namespace Utils

}  // namespace vobrk
