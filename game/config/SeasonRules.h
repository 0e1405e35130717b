#pragma once

namespace vobrk::SeasonRules {

constexpr int mostMembers = 4;  // of a team

// The experience of a week is told as one number: how much of it went into the pass that is played, times
// this, and what was made up for earlier ones.
constexpr int weekExpOfPlayed = 10000;

}  // namespace vobrk::SeasonRules
