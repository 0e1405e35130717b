#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(LevelConfig, {
    int ID;
    int MonsterBloodRatio;
    std::vector<int> PlayerRatio, ShopGoldRatio, FallGoldNumRatio, OnePlayerAIBornItemAddNum,
        TwoPlayerAIBornItemAddNum, ThreePlayerAIBornItemAddNum, FourPlayerAIBornItemAddNum,
        OnePlayerAIBornItemBornMore, TwoPlayerAIBornItemBornMore, ThreePlayerAIBornItemBornMore,
        FourPlayerAIBornItemBornMore;
    int CardSurelyNum1;
    std::vector<int> CardProbability1;
    std::vector<std::string> CardConfig1;
    int CardSurelyNum2;
    std::vector<int> CardProbability2;
    std::vector<std::string> CardConfig2;
    int CardSurelyNum3;
    std::vector<int> CardProbability3;
    std::vector<std::string> CardConfig3;
    int CardSurelyNum4;
    std::vector<int> CardProbability4;
    std::vector<std::string> CardConfig4;
});

CONFIG_TABLE(TimeLevelConfig, {
    std::string ID;
    int Time, MonsterBloodRatio;
    std::vector<int> PlayerRatio, ShopGoldRatio, FallGoldNumRatio, OnePlayerAIBornItemAddNum,
        TwoPlayerAIBornItemAddNum, ThreePlayerAIBornItemAddNum, FourPlayerAIBornItemAddNum,
        OnePlayerAIBornItemBornMore, TwoPlayerAIBornItemBornMore, ThreePlayerAIBornItemBornMore,
        FourPlayerAIBornItemBornMore;
    int CardSurelyNum1;
    std::vector<int> CardProbability1;
    std::vector<std::string> CardConfig1;
    int CardSurelyNum2;
    std::vector<int> CardProbability2;
    std::vector<std::string> CardConfig2;
    int CardSurelyNum3;
    std::vector<int> CardProbability3;
    std::vector<std::string> CardConfig3;
    int CardSurelyNum4;
    std::vector<int> CardProbability4;
    std::vector<std::string> CardConfig4;
});

CONFIG_TABLE(FactorConfig, {
    int ID;
    int Type, StarLevel;
    std::vector<int> GroupType;
    std::string Feature_TxLocalize, Icon, Background;
    int Difficulty, FragmentsNum;
    std::vector<std::string> PlayerCard, EnemyCard, EnemyStaticCard;
    std::string Name_TxLocalize, Introduction_TxLocalize, Sprite;
    std::vector<int> UsingDifficulty;
    int Probability;
});

}  // namespace vobrk
