#pragma once
#include "game/config/PassPacks.h"
#include "game/panels/kit/RewardTrack.h"

// The account's data about the season's pass.
namespace vobrk {

struct S2C_WartokenView;

namespace WarToken {

const S2C_WartokenView& Pass();
std::vector<TrackLevel> Levels();

}  // namespace WarToken

}  // namespace vobrk
