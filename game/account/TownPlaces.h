#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "game/config/UnlockItem.h"

namespace vobrk {

// People and doors of the town that open to an account one after another. Each is recognised by its mark on
// the minimap.
struct TownPlace {
    std::string_view mark;
    std::vector<UnlockItem> needs{};
    std::string_view closedTalk{};  // what its person says while it is closed; empty for a door
    std::string_view redDot{};      // lights up when something can be taken there
    std::string_view panel{};       // where it can be taken

    bool IsOpen() const;
    static const TownPlace* Of(std::string_view sprite);        // none: is open to everybody
    static std::string_view RedDotOf(std::string_view sprite);  // empty: nothing can be taken there
};

}  // namespace vobrk
