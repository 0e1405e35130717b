#pragma once
#include <vector>

namespace vobrk {

// Calls `isMet(talentId, level)` for what a talent needs. One group, of which all is met, is enough; `failed`
// hears of the others.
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
