#pragma once
#include <string>

namespace vobrk {

class Animator;
class Widget;

namespace UIUtils {

// A hero in a skin, a key of SkinConfig, as it stands and moves in panels.
void SetCharacterAnimatorControllerAndSprite(const std::string& skinID, Animator& animator, Widget& image);

// The same painted, as a sprite's path; 0 is the hero's own skin.
std::string Portrait(const std::string& hero, int skin);

}  // namespace UIUtils

}  // namespace vobrk
