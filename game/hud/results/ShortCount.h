#pragma once
#include "engine/base/Text.h"

namespace vobrk {

// As results show large numbers: "186.4K".
inline std::string ShortCount(int64_t count) {
    if (count > 10'000'000) return Text("{0:.1f}M", static_cast<double>(count) / 1'000'000);
    if (count > 10'000) return Text("{0:.1f}K", static_cast<double>(count) / 1'000);
    return std::to_string(count);
}

}  // namespace vobrk
