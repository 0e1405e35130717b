#pragma once
#include <string>
#include <string_view>

#include "game/online/Hashtable.h"

namespace vobrk {

// The game keeps what is a player's under names that end with the player's number.
struct NumberedName {
    explicit NumberedName(std::string_view key);

    std::string_view name;
    std::string_view number;  // empty: none
};

// Who writes a property of a room: the players bring what is theirs, one of them leads the run for all, and
// whoever comes or goes before it lets the room begin anew.
struct RoomWriter {
    int number;
    bool isLeading;
    bool isGathering;  // others may still come
    bool hasBegun;     // the run: whoever comes back to it must find what the others began with
    bool isNew;        // has come, and not let the room begin anew yet
    bool growsDeck;    // during this run

    bool MayWrite(const Hashtable::Key& key) const;
};

}  // namespace vobrk
