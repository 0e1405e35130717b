#pragma once
#include "engine/base/Routine.h"

namespace vobrk::Arrival {

// What happens around the player who comes into the town.
void Greet();           // the day's posters after a login, and the tutorial until it is done
void TellNews();        // what is new since the last time, once the player stands there
Routine AskServer();    // asks for what the panels show, one thing after the other
Routine CheckUpdate();  // tells as soon as the game's content has a newer version

}  // namespace vobrk::Arrival
