#pragma once
#include "service/answers/Season.h"

// The season's tasks, by which its passes and levels rise.
namespace vobrk::SeasonTasks {

// Begins the day, week or season, and pays what is left of the last one. In a step.
void HandOut(Service& service, const std::string& uid);
S2C_SeasonAdventureTask View(Service& service, const std::string& uid, const Season& season);

}  // namespace vobrk::SeasonTasks
