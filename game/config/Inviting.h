#pragma once

// Rewards for inviting other players.
namespace vobrk::Inviting {

constexpr int firstRank = 4;   // from it on players get rewards, and invited players count
constexpr int mostBoxes = 30;  // one for each invited player

}  // namespace vobrk::Inviting
