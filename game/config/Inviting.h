#pragma once

// What players get for inviting others.
namespace vobrk::Inviting {

constexpr int firstRank = 4;   // from which on one gets it, and by which the others have stayed
constexpr int mostBoxes = 30;  // one for each of them

}  // namespace vobrk::Inviting
