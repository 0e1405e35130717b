#pragma once
#include <string>
#include <vector>

#include "service/Goods.h"
#include "service/kit/Tasks.h"

namespace vobrk::Passes {

// Each activity point is one of experience for the pass of the season in which they were earned. To be called
// in the step that gives them.
void GainActivity(Service& service, const std::string& uid, int points, int64_t time);
// What the pass still held when its season ended. Bounties of the last day still count for it, so they have
// to be settled first.
std::vector<Goods::Good> LeftOfWarToken(Service& service, const std::string& uid);

// The manual's experience for bounties of a day that is over.
void GainFromBounties(Service& service, const std::string& uid, const Tasks::Over& bounties);

// Notes a floor of the echo dream, for the fund.
void ReachFloor(Service& service, const std::string& uid, int floor);

}  // namespace vobrk::Passes
