#pragma once
#include "game/panels/kit/RewardTrack.h"

// What the account knows of the season's pass.
namespace vobrk::WarToken {

enum Pack { Advanced = 1000009, MasterUpgrade, Master, Level };

std::vector<TrackLevel> Levels();

}  // namespace vobrk::WarToken
