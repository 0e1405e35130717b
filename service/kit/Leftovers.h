#pragma once
#include "service/Goods.h"
#include "service/kit/Periods.h"
#include "service/kit/Registered.h"

// When a day, week or event ends, players get in one letter whatever they have reached there and not taken.
namespace vobrk::Leftovers {

// Returns what is left from periods that are over, and forgets it: the next call returns nothing.
using Left = Registered<class Lefts, std::vector<Goods::Good> (*)(Service&, const std::string& uid)>;

// To be called before a new period begins, within a step.
void Send(Service& service, const std::string& uid);

// The best result of a period, which earns boxes. A run counts for the period in which it began; if that is
// over, the goods of its boxes come by letter at once.
struct Best {
    std::string name;
    std::string since;  // when the last one that counts began
    Periods::Period period;

    void Reach(Service& service, const std::string& uid, int64_t value, int64_t begun) const;
};

}  // namespace vobrk::Leftovers
