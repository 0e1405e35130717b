#pragma once
#include "game/config/PassPacks.h"
#include "game/panels/kit/RewardTrack.h"

// What the account knows of the season's pass.
namespace vobrk {

struct S2C_WartokenView;

namespace WarToken {

const S2C_WartokenView& Pass();
std::vector<TrackLevel> Levels();

}  // namespace WarToken

}  // namespace vobrk
