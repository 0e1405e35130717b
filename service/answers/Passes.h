#pragma once
#include <string>

#include "service/Service.h"

namespace vobrk::Passes {

// Each activity point is one of experience for the season's pass. To be called in the step that gives them.
void GainActivity(Service& service, const std::string& uid, int points);

// A floor of the dream's echo, for the fund.
void ReachFloor(Service& service, const std::string& uid, int floor);

}  // namespace vobrk::Passes
