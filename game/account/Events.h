#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "engine/base/Kept.h"

namespace vobrk {

// Until when events last, in Unix time, by the changes of the settings that they make (ChangeBaseSettingConfig).
inline Kept<std::map<std::string, int64_t>> eventEnds{Lifetime::Process};

bool IsEventOver(int gameType);  // of an event's mode; another one always goes on

}  // namespace vobrk
