#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "engine/base/Kept.h"

namespace vobrk {

// When each event ends, in Unix time. An event is named by the change of settings that it makes
// (ChangeBaseSettingConfig).
inline Kept<std::map<std::string, int64_t>> eventEnds{Lifetime::Process};

bool IsEventOver(int gameType);  // whether this mode's event is over; a mode without an event always goes on

}  // namespace vobrk
