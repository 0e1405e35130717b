#pragma once
#include "service/answers/Season.h"

// The season's tasks, which raise its passes and levels.
namespace vobrk::SeasonTasks {

// Hands out the tasks of a new day, week or season, and pays what is left of the last one. To be called
// within a step.
void HandOut(Service& service, const std::string& uid);
S2C_SeasonAdventureTask View(Service& service, const std::string& uid, const Season& season);

}  // namespace vobrk::SeasonTasks
