#pragma once

namespace vobrk {

struct S2C_LevelUpHunter;

namespace Answers {

// Shows what the new rank brings: its box and the features that it unlocks. If the program has guides, they
// show both in their own way.
void ShowRank(const S2C_LevelUpHunter& reply);

}  // namespace Answers

}  // namespace vobrk
