#pragma once
#include "game/config/Table.h"

namespace vobrk {

// A long run: its stages, each on a big map, and the fixed scenes after them.
CONFIG_TABLE(LongBigMapConfig, {
    std::string ID;
    std::vector<int> LengthNum;  // for each stage, where its share of BigMap ends
    std::vector<std::string> BigMap;
    std::vector<int> Probability;
    int Num;
    std::vector<int> AfterBigMapSceneNum;  // for each stage, where its share of SceneName ends
    KEY_OF(SceneConfig) std::vector<std::string> SceneName;
    int Difficulty;
    std::string BigMapPathAsset;
});

// A big map's layers of nodes. The first three rows are for a player's first run.
CONFIG_TABLE(NewBigMapConfig, {
    std::string ID;
    int UseType;              // 0: five layers, for difficulty 0; 1: six, for the others
    std::vector<int> Level1;  // kinds of the nodes, as in the other layers
    std::vector<int> Level2, Level3, Level4, Level5, Level6;
    std::vector<int> PathMapping;  // stages it may serve, from 1
});

// The scenes a node may lead to.
CONFIG_TABLE(BigMapConfig, {
    std::string ID;  // the big map's name and the node's kind
    KEY_OF(SceneConfig) std::vector<std::string> SceneName;
    std::vector<int> Probability;
});

// Names of big maps, found by BigMapSceneName.
CONFIG_TABLE(BigMapIntroduceConfig, {
    std::string ID;
    std::string BigMapSceneName, Name_TxLocalize, Introduce_TxLocalize;
});

// Read by nothing so far.
CONFIG_TABLE(CountMapConfig, {
    std::string ID;
    std::vector<std::string> MapSpriteName;
    std::vector<int> MapSpriteNameRepeatNum;
});

}  // namespace vobrk
