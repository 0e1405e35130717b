#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "game/config/UnlockItem.h"

namespace vobrk {

// People and doors of the town that open to an account one after another. Their marks on the minimap tell
// them apart.
struct TownPlace {
    std::string_view mark;
    std::vector<UnlockItem> needs{};
    std::string_view closedTalk{};  // what its person says until then; none: a door, which is shut
    std::string_view redDot{};      // lights up when something waits there,
    std::string_view panel{};       // which this one gives

    bool IsOpen() const;
    static const TownPlace* Of(std::string_view sprite);        // none: is open to everybody
    static std::string_view RedDotOf(std::string_view sprite);  // empty: nothing can be taken there
};

}  // namespace vobrk
