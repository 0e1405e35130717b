#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Levels of the war token, in order for each season. Only buyers get the special rewards.
CONFIG_TABLE(SeasonWarTokenConfig, {
    int ID;
    int Level, SeasonIndex;
    int CommonType;
    REWARD_OF(CommonType) std::string CommonConfig;
    int CommonNum;
    int CommonRewardIndex;  // 1: highlighted
    std::vector<int> SpecialType;
    REWARD_OF(SpecialType) std::vector<std::string> SpecialConfig;
    std::vector<int> SpecialNum, SpecialRewardIndex;
});

// What the panel for buying it shows. It leaves out goods with the number 0.
CONFIG_TABLE(WarTokenAdvancedConfig, {
    int ID;
    int SeasonIndex;
    int CommonType;
    REWARD_OF(CommonType) std::string CommonConfig;
    int CommonNum;
    std::string CommonIconUISpritePath;
    int SpecialType;
    REWARD_OF(SpecialType) std::string SpecialConfig;
    int SpecialNum;
    std::string SpecialIconUISpritePath;
});

}  // namespace vobrk
