#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(NewBigMapConfig, {
    std::string ID;
    int UseType;
    std::vector<int> Level1, Level2, Level3, Level4, Level5, Level6, PathMapping;
});

CONFIG_TABLE(LongBigMapConfig, {
    std::string ID;
    std::vector<int> LengthNum;
    std::vector<std::string> BigMap;
    std::vector<int> Probability;
    int Num;
    std::vector<int> AfterBigMapSceneNum;
    std::vector<std::string> SceneName;
    int Difficulty;
    std::string BigMapPathAsset;
});

CONFIG_TABLE(BigMapConfig, {
    std::string ID;
    std::vector<std::string> SceneName;
    std::vector<int> Probability;
});

CONFIG_TABLE(BigMapIntroduceConfig, {
    std::string ID;
    std::string BigMapSceneName, Name_TxLocalize, Introduce_TxLocalize;
});

CONFIG_TABLE(CountMapConfig, {
    std::string ID;
    std::vector<std::string> MapSpriteName;
    std::vector<int> MapSpriteNameRepeatNum;
});

}  // namespace vobrk
