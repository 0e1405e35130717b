#pragma once
#include <string>

#include "game/protocol/messages/SettlementMessages.h"
#include "service/Service.h"

namespace vobrk {

// What a run of a mode has come to, for its ladder and ranking. The service has held the scenes against the
// time (RunLimits); a mode holds all of it against its own tables.
struct ModeRun {
    explicit ModeRun(const C2S_Count& run);
    int scenes;         // that were passed
    int64_t time = 0;   // ms
    int64_t score = 0;  // where there is one
};

// Who has begun a run together is what the service has seen, not what clients say. It keeps the last run of
// each account; whoever brings another one has played it alone.
void NoteParty(Service& service, const std::string& room, const std::vector<std::string>& uids);
std::vector<std::string> PartyOf(Service& service, const std::string& uid, const std::string& room);

// Those who played it, as rankings show them: with a '|' between two.
struct Party {
    Party(Service& service, const std::string& uid, const C2S_Count& run);
    explicit Party(const std::string& text);  // as an entry of Ranks keeps it
    std::string ToText() const;

    std::string names, heroes, levels, skins, frames;
};

}  // namespace vobrk
