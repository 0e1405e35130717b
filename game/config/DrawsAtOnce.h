#pragma once

// How many cards or relics players can draw at once.
namespace vobrk::DrawsAtOnce {

constexpr int oneCard = 1, tenCards = 10;
constexpr int mostRelics = 50;

}  // namespace vobrk::DrawsAtOnce
