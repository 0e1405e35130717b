#pragma once
#include <vector>

namespace vobrk {

// Checks what a talent needs; `isMet(talentId, level)` says whether the player has it. The needs are in
// groups, and it is enough if one whole group is met. `failed` is called for each group until one is met.
template <class Row, class IsMet, class Failed>
bool HasPrerequisites(const Row& talent, IsMet isMet, Failed failed) {
    std::vector<int> ends = talent.OrLength;
    ends.push_back(static_cast<int>(talent.NeedTalent.size()));
    int start = 0;
    for (int end : ends) {
        bool isGroupMet = true;
        for (int i = start; i < end; i++)
            isGroupMet &= isMet(talent.NeedTalent.at(i), talent.NeedTalentLevel.at(i));
        if (isGroupMet) return true;
        failed(start, end);
        start = end;
    }
    return false;
}

}  // namespace vobrk
