#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Rewards of the first seven days.
CONFIG_TABLE(DailySignConfig, {
    int ID;                                       // day
    KEY_OF(NewTreasureConfig) int RewardItemStr;  // a box
});

// Rewards of 28 days, by position.
CONFIG_TABLE(TwentyEightDaysSignConfig, {
    int ID;
    int Type;
    REWARD_OF(Type) std::string Config;
    int Num;
});

// Rewards of the anniversary's days.
CONFIG_TABLE(AnniversarySignConfig, {
    int ID;                                       // day
    KEY_OF(NewTreasureConfig) int RewardItemStr;  // a box
});

}  // namespace vobrk
