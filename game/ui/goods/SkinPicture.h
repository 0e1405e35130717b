#pragma once
#include <string>

namespace vobrk {

class Animator;
class Widget;

namespace UIUtils {

// Shows a hero in a skin, a key of SkinConfig, with its animation for panels.
void SetCharacterAnimatorControllerAndSprite(const std::string& skinID, Animator& animator, Widget& image);

// The path of the painted portrait. 0 is the hero's own skin.
std::string Portrait(const std::string& hero, int skin);

}  // namespace UIUtils

}  // namespace vobrk
