#pragma once
#include "game/config/Table.h"

namespace vobrk {

// The layers of the echo dream, from 1 without gaps.
CONFIG_TABLE(EchoDreamNodeConfig, {
    int NodeID;
    KEY_OF(EchoDreamLevelConfig) std::vector<int> LevelID;
    std::vector<std::string> FactorName_TxLocalize, Factor_TxLocalize, Factor_Icon;
    KEY_OF(CardConfig) std::vector<std::string> CardConfig, PlayerCardConfig;
    std::vector<std::string> SmallFactor_TxLocalize;  // four lines, then the key of a card type
    KEY_OF(NewTreasureConfig) int NewTreasureConfig;
    std::string Icon2, Icon2_TxLocalize;
    int CycleNum;
});

// The levels of its layers.
CONFIG_TABLE(EchoDreamLevelConfig, {
    int ID;
    std::string Scene;
    // cards for all monsters, in addition to those of the layer
    KEY_OF(CardConfig) std::vector<std::string> CardConfig;
    KEY_OF(CardConfig) std::vector<std::string> PlayerCardConfig;  // the same for all players
    int Time;                                                      // in seconds
    KEY_OF(LevelConfig) int LevelConfig;
    KEY_OF(SceneReplaceItemConfig) std::string SceneReplaceItemConfig;
    KEY_OF(CardRewardRandomConfig) std::string CardRewardRandomConfig;
});

// Made-up players who fill the end of the ranking, one for each cycle.
CONFIG_TABLE(EchoDreamRankRobotConfig, {
    int RankID;
    std::string CharacterName;
    int CharacterSkin;
    std::string Name;  // a localisation term
    int CardLevel, LayerNum;
});

// Rewards of the new players' ranking, from 1 without gaps.
CONFIG_TABLE(EchoDreamRankNewPlayerRewardConfig, {
    int ID;
    std::vector<int> Rank;  // first and last place
    KEY_OF(NewTreasureConfig) int NewTreasureConfig;
});

}  // namespace vobrk
