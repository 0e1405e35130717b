#pragma once
#include "tests/runs/Diary.h"

namespace vobrk {

// What many runs say together: tables for whoever tunes the game, the worst first.
void PrintReport(const std::vector<Diary>& runs);

// One of them from its beginning to its end.
void PrintStory(const Diary& run);

}  // namespace vobrk
