#pragma once

namespace vobrk {

struct S2C_Login;

// What a new player has learned by playing: the tutorial, then the prologue. Neither needs the servers, so
// they may hear of it only at a later login.
namespace Lessons {

enum Lesson { Guide = 1, Prologue = 2, FirstStar = 4 };

void Finish(Lesson lesson);

void Take(const S2C_Login& account);

// The first star of an account lies in a chest in the town. It is there from the end of the prologue until
// the player finds it or wins the first run.
bool IsStarDue();
void FindStar();

}  // namespace Lessons

}  // namespace vobrk
