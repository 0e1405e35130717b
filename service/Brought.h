#pragma once
#include "service/Service.h"

namespace vobrk {

// Whether the player of this number has written into the room what its account brings into a run (Loadout.h).
// All clients compute with that: anything else would lend its strength to somebody who never earned it, or
// betray that a client and the service have drifted apart.
bool BringsItsOwn(Service& service, const std::string& uid, int number, const Hashtable& room);

}  // namespace vobrk
