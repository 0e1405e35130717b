#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/battle/buffs/BuffSkillContainer.h"

namespace vobrk {

// Buffs as the screen shows them: those with the same picture share one place.
class BuffStacks {
public:
    using Buff = std::shared_ptr<BuffSkillContainer::BuffSkillData>;
    struct Stack {
        std::string picture;
        std::vector<Buff> buffs;  // the oldest first, at least one

        const BuffSkillConfigRow& Row() const { return *buffs.back()->skill->row; }
        // The share of time left to the buff that stays longest; 1: it doesn't run out.
        float Left() const;
    };

    void Add(const std::string& picture, const Buff& buff);
    bool DropEnded();  // true when there were any
    void Clear() { stacks.clear(); }
    const std::vector<Stack>& Stacks() const { return stacks; }

private:
    std::vector<Stack> stacks;
};

}  // namespace vobrk
