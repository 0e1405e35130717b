#pragma once

// The small games of the activity hub.
namespace vobrk::SmallGames {

// The week's games, by their keys in WeeklyActivityConfig.
enum OfWeek { Mine = 1, Turntable, Pan, Picture };

constexpr int firstLayerAgain = 51;  // the mine's layers repeat from this one on
constexpr int scoresOnce = 4;   // a wheel's rewards that come once; the one after them comes again and again
constexpr int cardsAtOnce = 5;  // that a player can flip at once

}  // namespace vobrk::SmallGames
