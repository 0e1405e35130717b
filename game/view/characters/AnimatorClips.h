#pragma once
#include <memory>
#include <string_view>

namespace vobrk {

class Animator;
class AnimatorController;

namespace Utils {

// Returns null if it can't be read. That is logged, and callers go on without it.
std::shared_ptr<AnimatorController> LoadController(std::string_view address);

// Makes a clip last this long, by setting the parameter for its speed. Without a name it is the first clip.
// Returns false if there is no such clip.
bool SetAnimatorClipPlayTime(Animator& animator, std::string_view speedParam, float time,
                             std::string_view clipName = {});
float GetAnimatorClipPlayTime(const Animator& animator, std::string_view clipName = {});  // 0: no such clip

}  // namespace Utils

}  // namespace vobrk
