#pragma once
#include <string>
#include <vector>

#include "service/Goods.h"
#include "service/kit/Tasks.h"

namespace vobrk::Passes {

// Each activity point is one of experience for the pass of the season in which they were earned. To be called
// in the step that gives them.
void GainActivity(Service& service, const std::string& uid, int points, int64_t time);
// What that pass held when its season ended. Bounties of its last day still count, so they come first.
std::vector<Goods::Good> LeftOfWarToken(Service& service, const std::string& uid);

// The manual's experience for bounties of a day that is over.
void GainFromBounties(Service& service, const std::string& uid, const Tasks::Over& bounties);

// A floor of the dream's echo, for the fund.
void ReachFloor(Service& service, const std::string& uid, int floor);

}  // namespace vobrk::Passes
