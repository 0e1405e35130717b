#pragma once

// The small games.
namespace vobrk::SmallGames {

// Those of a week, by their keys in WeeklyActivityConfig.
enum OfWeek { Mine = 1, Turntable, Pan, Picture };

constexpr int firstLayerAgain = 51;  // of the mine: from there on they repeat
constexpr int scoresOnce = 4;   // of a wheel, that bring something once; the last one does again and again
constexpr int cardsAtOnce = 5;  // that can be flipped

}  // namespace vobrk::SmallGames
