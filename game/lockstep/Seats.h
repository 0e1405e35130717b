#pragma once
#include <vector>

#include "game/lockstep/LvPlayerInfo.h"

namespace vobrk {

struct Seat {
    LvPlayerInfo player;
    bool isLocal = false;
};

// Who takes part, at most four, and where they sit: the same on every client. Somebody
// who was thrown out still counts for the seats of those after them.
std::vector<Seat> SeatsAlone();
std::vector<Seat> SeatsOfRoom();  // first the people, then computer players in what is free
std::vector<Seat> SeatsOfReplay();

}  // namespace vobrk
