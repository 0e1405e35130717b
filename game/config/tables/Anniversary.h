#pragma once
#include "game/config/Table.h"

namespace vobrk {

// The anniversary's lottery. The server draws.
CONFIG_TABLE(AnniversaryPoolConfig, {
    int ID;
    std::vector<int> BaseRarityProbability;
    KEY_OF(AnniversaryRewardConfig) std::vector<int> AnniversaryRewardID;
    std::vector<int> AnniversaryRewardProbability, AnniversaryRewardNum, AtLeastTime, AtLeastAddProbability;
});

// Prizes of the anniversary's exchange.
CONFIG_TABLE(AnniversaryRewardConfig, {
    int ID;
    int BigIndex;
    int ForUIType;
    REWARD_OF(ForUIType) std::string ForUIConfig;
    int ForUINum, Probability;
    KEY_OF(MaterialConfig) int MoneyType;  // 0: can't be bought
    int MoneyNum;
    int ColumnIndex;  // section of the list
});

}  // namespace vobrk
