#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(DailySignConfig, {
    int ID;
    int RewardItemStr;
});

CONFIG_TABLE(TwentyEightDaysSignConfig, {
    int ID;
    int Type;
    std::string Config;
    int Num;
});

CONFIG_TABLE(AnniversarySignConfig, {
    int ID;
    int RewardItemStr;
});

}  // namespace vobrk
