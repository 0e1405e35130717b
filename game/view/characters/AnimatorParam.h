#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace vobrk {

// The states of a body, as values of its animator's "param", or "param2" for the second layer. Each state's
// clip has the same name. A row of skills has up to five steps. The first step has no number: "Skill2",
// "Skill2_1", "Accumlate2Skill_1".
struct AnimatorParam {
    enum : int { SpecialIdle = -1, Idle, Run, Dead, BeHit };

    static constexpr int Containers = 8, Steps = 5;
    static constexpr int Skill(int container, int step = 0) {
        return step == 0 ? 4 + container : 28 + container + Containers * (step - 1);
    }
    static constexpr int Accumlate(int container) { return 12 + container; }
    static constexpr int AccumlateSkill(int container, int step = 0) {
        return step == 0 ? 20 + container : 60 + container + Containers * (step - 1);
    }

    // Seconds that a body stays wound up after its warning, until the blow is shown.
    static constexpr float BlowDelay = 0.1f;

    // The names for a container's skill, with `step` at the end.
    struct Names {
        std::string clip, speed;
    };
    static Names NamesOf(int container, int step, bool isAccumlate);
    static std::optional<int> Container(std::string_view clip);  // from "Skill2"; else nothing
};

}  // namespace vobrk
