#pragma once
#include "game/panels/kit/RewardTrack.h"

// What the account knows of the season's pass.
namespace vobrk {

struct S2C_WartokenView;

namespace WarToken {

enum Pack { Advanced = 1000009, MasterUpgrade, Master, Level };

const S2C_WartokenView& Pass();
std::vector<TrackLevel> Levels();

}  // namespace WarToken

}  // namespace vobrk
