#pragma once
#include "game/config/Table.h"

namespace vobrk {

// A long run: its stages, each on a big map, and the fixed scenes after them.
CONFIG_TABLE(LongBigMapConfig, {
    std::string ID;
    std::vector<int> LengthNum;  // where each stage's part of BigMap ends
    std::vector<std::string> BigMap;
    std::vector<int> Probability;
    int Num;
    std::vector<int> AfterBigMapSceneNum;  // where each stage's part of SceneName ends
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
    std::vector<int> PathMapping;  // the stages that may use it, from 1
});

// The scenes to which a node may lead.
CONFIG_TABLE(BigMapConfig, {
    std::string ID;  // the big map's name and the node's kind
    KEY_OF(SceneConfig) std::vector<std::string> SceneName;
    std::vector<int> Probability;
});

// Names of big maps. They are found by BigMapSceneName.
CONFIG_TABLE(BigMapIntroduceConfig, {
    std::string ID;
    std::string BigMapSceneName, Name_TxLocalize, Introduce_TxLocalize;
});

// Not used yet.
CONFIG_TABLE(CountMapConfig, {
    std::string ID;
    std::vector<std::string> MapSpriteName;
    std::vector<int> MapSpriteNameRepeatNum;
});

}  // namespace vobrk
