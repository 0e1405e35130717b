#pragma once
#include <string>

namespace vobrk {

class Animator;
class Widget;

namespace UIUtils {

// A hero in a skin, a key of SkinConfig, as it stands and moves in panels.
void SetCharacterAnimatorControllerAndSprite(const std::string& skinID, Animator& animator, Widget& image);

}  // namespace UIUtils

}  // namespace vobrk
