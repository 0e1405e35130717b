#pragma once
#include <vector>

#include "game/lockstep/LvPlayerInfo.h"

namespace vobrk {

struct Seat {
    LvPlayerInfo player;
    bool isLocal = false;
};

// Who takes part, and who has which seat: at most four players, the same on every client. Players who were
// thrown out still count, so that those after them keep their seats.
std::vector<Seat> SeatsAlone();
std::vector<Seat> SeatsOfRoom();  // first the people, then computer players on the free seats
std::vector<Seat> SeatsOfReplay();

}  // namespace vobrk
