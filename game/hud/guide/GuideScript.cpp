#include "game/hud/guide/GuideScript.h"

namespace vobrk {

namespace {
std::vector<GuideScript>& Scripts() {
    static std::vector<GuideScript> all;
    return all;
}
}  // namespace

GuideScript::GuideScript(Code code, Play play, bool (*isHere)()) : code(code), play(play), isHere(isHere) {
    Scripts().push_back(*this);
}

GuideScript::Play GuideScript::Find(const std::vector<int>& typeArray) {
    if (typeArray.empty() || !isTeaching) return nullptr;
    const int wanted = typeArray[0] >= UnlockedItems ? UnlockedItems : typeArray[0];
    for (const GuideScript& script : Scripts()) {
        if (script.code == wanted && (!script.isHere || script.isHere())) return script.play;
    }
    return nullptr;
}

}  // namespace vobrk
