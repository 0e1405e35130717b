#pragma once
#include "service/Goods.h"
#include "service/answers/Season.h"
#include "service/kit/Periods.h"

// The passes of a season, one for each stage, and the experience that raises them.
namespace vobrk::SeasonPass {

S2C_SeasonBattlePass View(Service& service, const std::string& uid, const Season& season, int stage);

// The experience of a week. Up to the week's cap it goes into the present pass; beyond that, some more goes
// into earlier passes that aren't full.
struct Week {
    Week(Service& service, const std::string& uid, const Season& season, int64_t time);
    void Keep(Service& service, const std::string& uid) const;  // only while the week lasts

    int regular = 0, madeUp = 0;

private:
    std::string name;
    int64_t time;
};

void Gain(Service& service, const std::string& uid, const Season& season, Week& week, int exp, bool isCapped);
std::vector<int> SavedExp(Service& service, const std::string& uid, const Season& season);  // by stage

// Takes everything that is still left in the season's passes.
std::vector<Goods::Good> TakeRest(Service& service, const std::string& uid, const Season& season);

}  // namespace vobrk::SeasonPass
