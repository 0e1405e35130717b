#pragma once
#include "game/account/LocalSettings.h"

// Whether the player wants to see no more posters today. The town reads the same setting.
namespace vobrk::TodaysPosters {

bool AreOff(const Setting<std::string>& since);
void SwitchOff(Setting<std::string>& since, bool isOff);

}  // namespace vobrk::TodaysPosters
