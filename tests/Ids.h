#pragma once
#include <cstdint>

#include "game/protocol/ApiMessage.h"

// What many tests name: goods by their ids, the answer that all went well, and times on the service's clock.
namespace vobrk {

constexpr int diamond = 0, fluorite = 1, crystal = 4, voucher = 39, scroll = 40, dust = 2302, iron = 2311,
              starIron = 2312, oil = 2345;
constexpr int done = ApiMessage::Success;
constexpr int64_t day = 86'400'000;
constexpr int64_t minute = 60'000, monday = 1767600000000;
constexpr int daySeconds = 86'400;

}  // namespace vobrk
