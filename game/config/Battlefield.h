#pragma once

// How many stars the cards of a collection need together for the battlefield.
namespace vobrk::Battlefield {

constexpr int starsToEnter = 100, starsForHard = 400;

}  // namespace vobrk::Battlefield
