#pragma once

// How many places the rankings of the modes show.
namespace vobrk::RankedPlaces {

constexpr int tower[] = {300, 200, 100};  // alone, by two, by more
constexpr int deepDark = 100, battlefield = 200, dream = 100;
constexpr int camp = 100;  // whose fortune the event's page adds up; the last one stands for its own people
constexpr int podium = 3;  // of the dream: whom others can like

}  // namespace vobrk::RankedPlaces
