#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(AnniversaryPoolConfig, {
    int ID;
    std::vector<int> BaseRarityProbability, AnniversaryRewardID, AnniversaryRewardProbability,
        AnniversaryRewardNum, AtLeastTime, AtLeastAddProbability;
});

CONFIG_TABLE(AnniversaryRewardConfig, {
    int ID;
    int BigIndex, ForUIType;
    std::string ForUIConfig;
    int ForUINum, Probability, MoneyType, MoneyNum, ColumnIndex;
});

}  // namespace vobrk
