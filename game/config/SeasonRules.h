#pragma once

namespace vobrk::SeasonRules {

constexpr int mostMembers = 4;  // in a team

// Messages put the two parts of a week's experience into one number: the part for the current pass times
// this, plus the part that was made up for earlier passes.
constexpr int weekExpOfPlayed = 10000;

}  // namespace vobrk::SeasonRules
