#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(WarTokenAdvancedConfig, {
    int ID;
    int SeasonIndex, CommonType;
    std::string CommonConfig;
    int CommonNum;
    std::string CommonIconUISpritePath;
    int SpecialType;
    std::string SpecialConfig;
    int SpecialNum;
    std::string SpecialIconUISpritePath;
});

CONFIG_TABLE(SeasonWarTokenConfig, {
    int ID;
    int Level, SeasonIndex, CommonType;
    std::string CommonConfig;
    int CommonNum, CommonRewardIndex;
    std::vector<int> SpecialType;
    std::vector<std::string> SpecialConfig;
    std::vector<int> SpecialNum, SpecialRewardIndex;
});

}  // namespace vobrk
