#pragma once

namespace vobrk::SeasonRules {

constexpr int mostMembers = 4;  // in a team

// Messages put the two parts of a week's experience into one number: the regular part times this, plus the
// part made up for earlier weeks.
constexpr int weekExpOfPlayed = 10000;

}  // namespace vobrk::SeasonRules
