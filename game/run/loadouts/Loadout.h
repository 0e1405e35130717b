#pragma once
#include "game/run/RoomFields.h"

namespace vobrk {

struct S2C_Login;

// What a player brings into a run: the hero, and everything on the account that acts in battle. Only this
// function makes it. The client writes the result into the room, and every machine builds the hero from that.
// When the run begins, the service makes it again from its own account, and removes players who have written
// anything else.
//
// `account` is the account as the service tells it to the client at a login. If it doesn't own the hero, the
// hero's record stays empty.
RoomProperties LoadoutOf(const S2C_Login& account, const std::string& hero, int gameType, int number);

int StarsOf(const S2C_Login& account);  // for the whole collection; some modes need it

}  // namespace vobrk
