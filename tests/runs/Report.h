#pragma once
#include "tests/runs/Diary.h"

namespace vobrk {

// Prints tables about many runs, the worst first. They help to tune the game.
void PrintReport(const std::vector<Diary>& runs);

// Prints everything that happened in one run.
void PrintStory(const Diary& run);

}  // namespace vobrk
