#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(SeasonBattlePassConfig, {
    int ID;
    std::string IconPath, Name_TxLocalize;
    int StartTime, EndTime;
    std::vector<int> AdvancedBPGiftpackID;
    int Exp, LevelMaterial, LevelMaterialType, LevelMaterialPrice, AdvancedBPMaterial;
    std::vector<int> OverFlowLevel, OverFlowRewardType;
    std::vector<std::string> OverFlowRewardConfig;
    std::vector<int> OverFlowRewardNum;
});

CONFIG_TABLE(SeasonBattlePassRewardConfig, {
    int ID;
    int BattlePassID, level;
    std::vector<int> BaseType;
    std::vector<std::string> BaseConfig;
    std::vector<int> BaseNum, PayType;
    std::vector<std::string> PayConfig;
    std::vector<int> PayNum, BigReward;
    std::vector<std::string> BigRewardIntro;
});

CONFIG_TABLE(SeasonBattlePassCheckInConfig, {
    int ID;
    int Day, Type;
    std::string Config;
    int Num, IsBigReward;
});

CONFIG_TABLE(SeasonBattlePassShopConfig, {
    int ID;
    int IsVIP, RefreshTime, PurchaseLimit, ItemType;
    std::string ItemConfig;
    int ItemNum, CostType;
    std::string CostConfig;
    int CostNum, Sort;
});

}  // namespace vobrk
