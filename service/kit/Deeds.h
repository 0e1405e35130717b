#pragma once
#include <string>

#include "service/Service.h"

// How often an account has done something in the town, or how far it has come with it: for tasks that no run
// counts.
namespace vobrk::Deeds {

// As FireBookConfig names them.
enum class Deed {
    CardsDrawn = 1,
    HeroStars,  // of all heroes
    Bounties,
    DeckEdited,
    TalentLevel,  // of the best hero
    Heroes,
    Purchases,
    Forged,
    Brewed,
    CardLevels,  // of all cards
    MostStars,   // of one hero
};

int Of(Service& service, const std::string& uid, Deed deed);
// Within the step of whatever did it. Only for what leaves no other trace.
void Note(Service& service, const std::string& uid, Deed deed);

}  // namespace vobrk::Deeds
