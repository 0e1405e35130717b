#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Pages for returning players, from 1 without gaps.
CONFIG_TABLE(PlayerReturnPanelConfig, {
    int ID;
    std::string PanelPrefabName;
    std::string Name_TxLocalize;  // a whole term, without "Config/…"
});

// Where returning players may go next.
CONFIG_TABLE(PlayerReturnActivityGuideConfig, {
    std::string ID;
    std::vector<int> PlayerLevelRange;  // least and most hunter level; empty: for all
    std::string imgPath;
    std::string ActivityName;  // a whole localisation term
    int CheckType;             // where the button leads
});

// Rewards for the days after their return.
CONFIG_TABLE(PlayerReturnCheckInConfig, {
    int ID;  // day
    std::vector<int> Type;
    REWARD_OF(Type) std::vector<std::string> Config;
    std::vector<int> Num;
    int CheckType;  // number of rewards shown, 2 or 3
    std::string BGPath;
});

// Levels of their pass, from 1 without gaps. Only buyers get the advanced rewards.
CONFIG_TABLE(PlayerReturnBattlePassConfig, {
    int ID;
    int TargetExp;  // for this level alone
    std::vector<int> Type;
    REWARD_OF(Type) std::vector<std::string> Config;
    std::vector<int> Num;
    std::vector<int> TypeAdvance;
    REWARD_OF(TypeAdvance) std::vector<std::string> ConfigAdvance;
    std::vector<int> NumAdvance;
});

}  // namespace vobrk
