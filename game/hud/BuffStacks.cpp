#include "game/hud/BuffStacks.h"

#include <algorithm>

#include "game/lockstep/ShownTimeView.h"

namespace vobrk {

void BuffStacks::Add(const std::string& picture, const Buff& buff) {
    DropEnded();  // the missed ticks may have brought many, with no frame in between
    auto stack = std::ranges::find(stacks, picture, &Stack::picture);
    if (stack == stacks.end()) stack = stacks.insert(stack, Stack{picture, {}});
    stack->buffs.push_back(buff);
}

bool BuffStacks::DropEnded() {
    size_t ended = 0;
    for (Stack& stack : stacks)
        ended += std::erase_if(stack.buffs, [](const Buff& buff) { return buff->index == -1; });
    if (ended > 0) std::erase_if(stacks, [](const Stack& stack) { return stack.buffs.empty(); });
    return ended > 0;
}

float BuffStacks::Stack::Left() const {
    FP last;
    for (const Buff& buff : buffs) {
        if (buff->destroyTime == -1) return 1;
        last = std::max(last, buff->destroyTime);
    }
    const double duration = buffs.back()->skill->duration.AsDouble();
    return duration > 0 ? static_cast<float>((last.AsDouble() - ShownTime()) / duration) : 0;
}

}  // namespace vobrk
