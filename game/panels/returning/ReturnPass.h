#pragma once
#include "game/panels/kit/RewardTrack.h"

// The account's data about the pass for players who come back.
namespace vobrk::ReturnPass {

bool IsBought();
std::vector<TrackLevel> Levels();
RewardTrack::Progress Progress();  // on the last level the bar is full
bool IsFull();

}  // namespace vobrk::ReturnPass
