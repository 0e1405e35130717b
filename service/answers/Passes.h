#pragma once
#include <string>

#include "service/Service.h"

namespace vobrk {
struct GiftpackConfigRow;
}

namespace vobrk::Passes {

// Each activity point is one of experience for the season's pass. To be called in the step that gives them.
void GainActivity(Service& service, const std::string& uid, int points);

// A floor of the dream's echo, for the fund.
void ReachFloor(Service& service, const std::string& uid, int floor);

// The price of what was paid and is of no use, in vouchers: another device was faster, or its season is over.
void GiveBack(Service& service, const std::string& uid, const GiftpackConfigRow& pack, int count);

}  // namespace vobrk::Passes
