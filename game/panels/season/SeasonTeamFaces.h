#pragma once
#include <string>
#include <vector>

#include "engine/ui/Elements.h"
#include "game/protocol/BaseProtocol.h"

namespace vobrk {

// An emblem on its frame, keys of SeasonLogoConfig. Its layout is "^^SeasonTeamBadge.prefab".
struct TeamBadge : Elements {
    EL(Image, kuang);
    EL(Image, teamIcon);
    void Show(int frame, int emblem);
};

struct TeamMate {
    std::string name{}, frame{}, head{};
};
// The members of a team from a list of teams. The list has one text with all names of a team, and others with
// the frames and heads, separated by '|'.
std::vector<TeamMate> TeamMatesOf(const BaseProtocol::Strings& names, const BaseProtocol::Strings& frames,
                                  const BaseProtocol::Strings& heads, size_t team);

// A player's head and name. Its layout is "^^SeasonTeamFace.prefab".
struct TeamFace : Elements {
    EL(Image, headImage);
    EL(Image, headBgItem);
    EL(Label, nameText);
    void Show(const TeamMate& mate);
};

// An element of a list, or an empty one if the list is too short.
template <class List>
auto PartOf(const List& list, size_t place) {
    return place < list.size() ? list[place] : typename List::value_type();
}

}  // namespace vobrk
