#pragma once
#include <string>

#include "service/Service.h"

// How often an account has done something in the town, or how far its heroes and cards have come: for tasks
// that no run counts.
namespace vobrk::Deeds {

// The numbers are those of FireBookConfig.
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
// To be called in the step that does it. Needed only for deeds that can't be seen in the account later.
void Note(Service& service, const std::string& uid, Deed deed);

}  // namespace vobrk::Deeds
