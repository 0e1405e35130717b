#include "game/view/characters/AnimatorParam.h"

#include "engine/base/Text.h"

namespace vobrk {

AnimatorParam::Names AnimatorParam::NamesOf(int container, int step, bool isAccumlate) {
    const std::string behind = step > 0 ? Text("_{0}", step) : "";
    if (isAccumlate) {
        return {Text("Accumlate{0}Skill", container) + behind,
                Text("accumlateSkill{0}Speed", container) + behind};
    }
    return {Text("Skill{0}", container) + behind, Text("skill{0}Speed", container) + behind};
}

std::optional<int> AnimatorParam::Container(std::string_view clip) {
    for (int container = 0; container < Containers; container++) {
        if (clip == NamesOf(container, 0, false).clip) return container;
    }
    return {};
}

}  // namespace vobrk
