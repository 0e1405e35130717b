#pragma once

namespace vobrk {

struct S2C_LevelUpHunter;

namespace Answers {

// What the rank brings: its box, and behind that what it opens. Guides show both in their own way.
void ShowRank(const S2C_LevelUpHunter& reply);

}  // namespace Answers

}  // namespace vobrk
