#pragma once
#include <vector>

#include "service/Goods.h"
#include "service/kit/Registered.h"

// One message claims the tasks of several lists. Each list registers what its tasks bring:
//     static const TaskRewards::List weekly({.type = TaskLists::ClaimWeekly, .take = &TakeTask});
namespace vobrk::TaskRewards {

struct Kind {
    int type;  // as TaskLists::Claimed has it
    // Takes one task's reward, or refuses.
    std::vector<Goods::Good> (*take)(Service&, const std::string& uid, int task);
    void (*onTaken)(Service&, Session&) = nullptr;  // tells what has changed
};
using List = Registered<class Lists, Kind>;

}  // namespace vobrk::TaskRewards
