#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(PlayerReturnPanelConfig, {
    int ID;
    std::string PanelPrefabName, Name_TxLocalize;
});

CONFIG_TABLE(PlayerReturnActivityGuideConfig, {
    std::string ID;
    std::vector<int> PlayerLevelRange;
    std::string imgPath, ActivityName;
    int CheckType;
});

CONFIG_TABLE(PlayerReturnCheckInConfig, {
    int ID;
    std::vector<int> Type;
    std::vector<std::string> Config;
    std::vector<int> Num;
    int CheckType;
    std::string BGPath;
});

CONFIG_TABLE(PlayerReturnBattlePassConfig, {
    int ID;
    int TargetExp;
    std::vector<int> Type;
    std::vector<std::string> Config;
    std::vector<int> Num, TypeAdvance;
    std::vector<std::string> ConfigAdvance;
    std::vector<int> NumAdvance;
});

}  // namespace vobrk
