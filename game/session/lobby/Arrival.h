#pragma once
#include "engine/base/Routine.h"

namespace vobrk::Arrival {

// What happens around the player who comes into the town.
void Greet();           // posters of the day after a login, and the tutorial as long as it isn't done
void TellNews();        // what is new since the last time, once the player stands there
Routine AskServer();    // for what the panels show, one after the other
Routine CheckUpdate();  // tells as soon as the game's content has a newer version

}  // namespace vobrk::Arrival
