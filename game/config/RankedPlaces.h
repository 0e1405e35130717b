#pragma once

// How many places the rankings of each mode show.
namespace vobrk::RankedPlaces {

constexpr int tower[] = {300, 200, 100};  // for one player, two players, and more
constexpr int deepDark = 100, battlefield = 200, dream = 100;
constexpr int camp = 100;  // the event's page adds up their fortune; the last one is the camp's own people
constexpr int podium = 3;  // in the echo dream: players whom others can like

}  // namespace vobrk::RankedPlaces
