#include "service/Tries.h"

#include <utility>

namespace vobrk {

int& Tries::Of(uint32_t machine, int64_t now) {
    if (std::exchange(current, now / span) != now / span) byMachine.clear();
    return byMachine[machine];
}

void Tries::TakeBack(uint32_t machine, int64_t when) {
    if (current == when / span) byMachine[machine]--;
}

}  // namespace vobrk
