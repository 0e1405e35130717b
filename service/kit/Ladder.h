#pragma once
#include <string>
#include <vector>

#include "service/Service.h"

// Levels that experience brings: passes, manuals, seasons. `needs` says what each level takes, from the first
// on. Rewards of levels are taken with Claims, where `reached` is the level.
namespace vobrk::Ladder {

struct Place {
    int level;    // the number of levels that are reached
    int64_t exp;  // towards the next level; after the last level, all that has come since
};

Place Of(Service& service, const std::string& uid, const std::string& name, const std::vector<int>& needs);
void Gain(Service& service, const std::string& uid, const std::string& name, int exp);
// Adds bought levels. Refuses if there aren't that many left.
void Climb(Service& service, const std::string& uid, const std::string& name, const std::vector<int>& needs,
           int levels);

}  // namespace vobrk::Ladder
