#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(AIBornConfig, {
    std::string ID;
    int LifeTime, DelayActiveTime, Interval;
    std::vector<std::string> AIPrefabName;
    std::vector<int> Probability;
    std::string SpecialBehaviourTree;
    bool IsUseLevelManagerAIBornItemAddNum, IsUseLevelManagerAIBornItemBornMore;
    std::vector<int> PlayerNumAddNumArray;
    int Camp, NumLimit;
    std::vector<int> AddCardPlayerNum;
    std::vector<std::string> AddCard;
});

CONFIG_TABLE(BigAIBornConfig, {
    std::string ID;
    int DelayActiveTime, LifeType, LifeTime, Interval, BornTime, GroupTime, RandomType;
    std::vector<int> Probability;
    std::vector<std::string> BigAIBornItemConfig;
    int BigRound, BigBornLoopNum;
    std::vector<std::string> AddAIBossConfig;
    std::vector<int> BornBossAddTime, TotalBornNum;
    int IntervalRound;
});

CONFIG_TABLE(BigAIBornItemConfig, {
    std::string ID;
    std::vector<int> Type;
    std::vector<std::string> PrefabName;
    std::vector<int> Num, Camp;
    std::vector<std::string> SpecialBehaviourTree;
    std::vector<bool> IsUseLevelManagerAIBornItemAddNum, IsUseLevelManagerAIBornItemBornMore;
    std::vector<int> PlayerNumAddNumArray, NumLimit;
    bool IsRandomPosX;
    std::vector<int> RandomPosRangeX;
    bool IsRandomPosY;
    std::vector<int> RandomPosRangeY;
});

}  // namespace vobrk
