#pragma once

// The rank of the hunter's road from which on players have something. These things have no UnlockItem.
namespace vobrk::FirstRanks {

constexpr int packs = 2;  // two more for each rank from this one on
constexpr int eggs = 5;
constexpr int returning = 8;  // the welcome for players who come back after a while
constexpr int season = 16;

}  // namespace vobrk::FirstRanks
