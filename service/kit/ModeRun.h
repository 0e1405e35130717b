#pragma once
#include <string>

#include "game/protocol/messages/SettlementMessages.h"
#include "service/Service.h"

namespace vobrk {

// What a run of a mode has come to, for its ladder and ranking; a mode holds it against its own tables. What
// nobody has seen begin counts for nothing, and a party can't have been faster or come further than the
// service has seen.
struct ModeRun {
    ModeRun(Service& service, const std::string& uid, const C2S_Count& run);
    int scenes = 0;     // that were passed
    int64_t time = 0;   // ms
    int64_t score = 0;  // where there is one
};

// Who has begun a run together is what the service has seen, not what clients say.
std::vector<std::string> PartyOf(Service& service, const std::string& uid, const std::string& room);

// Those who played it, as rankings show them: with a '|' between two.
struct Party {
    Party(Service& service, const std::string& uid, const C2S_Count& run);
    explicit Party(const std::string& text);  // as an entry of Ranks keeps it
    std::string ToText() const;

    std::string names, heroes, levels, skins, frames;
};

}  // namespace vobrk
