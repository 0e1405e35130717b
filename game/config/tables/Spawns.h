#pragma once
#include "game/config/Table.h"

namespace vobrk {

// A place where monsters appear one after the other.
CONFIG_TABLE(AIBornConfig, {
    std::string ID;
    int LifeTime;  // -1: no end
    int DelayActiveTime, Interval;
    KEY_OF(PrefabInitConfig) std::vector<std::string> AIPrefabName;
    std::vector<int> Probability;              // percent
    std::string SpecialBehaviourTree;          // with it, monsters walk to the place's target
    bool IsUseLevelManagerAIBornItemAddNum;    // more of them as the level says
    bool IsUseLevelManagerAIBornItemBornMore;  // a last round as the level says
    std::vector<int> PlayerNumAddNumArray;     // more, by number of players
    int Camp;                                  // 0: the template's
    int NumLimit;                              // alive at a time; 0: no limit
    std::vector<int> AddCardPlayerNum;         // how many of the cards, by number of players; none: all
    KEY_OF(CardConfig) std::vector<std::string> AddCard;
});

// Waves of monsters.
CONFIG_TABLE(BigAIBornConfig, {
    std::string ID;
    int DelayActiveTime;
    int LifeType;  // 0: until a time; 1: the next when the last is gone; 2: rounds; 3: rounds of a dream
    int LifeTime;  // -1: no end
    int Interval;
    int BornTime;    // spawns in a group
    int GroupTime;   // pause after a group
    int RandomType;  // the entry is drawn 0 each time, 1 once, 2 without repeats
    std::vector<int> Probability;
    KEY_OF(BigAIBornItemConfig) std::vector<std::string> BigAIBornItemConfig;
    int BigRound;                                                          // rounds, each with another entry
    int BigBornLoopNum;                                                    // groups until the boss
    KEY_OF(BigAIBornItemConfig) std::vector<std::string> AddAIBossConfig;  // by round
    std::vector<int> BornBossAddTime;                                      // more pause after a boss
    std::vector<int> TotalBornNum;                                         // monsters, by round of the dream
    int IntervalRound;  // rounds of the dream from boss to boss
});

// The monsters of a wave.
CONFIG_TABLE(BigAIBornItemConfig, {
    std::string ID;
    std::vector<int> Type;  // group of places, a child of the spawner with this number as name
    KEY_OF(PrefabInitConfig) std::vector<std::string> PrefabName;
    std::vector<int> Num;
    std::vector<int> Camp;  // 0: the template's
    std::vector<std::string> SpecialBehaviourTree;
    std::vector<bool> IsUseLevelManagerAIBornItemAddNum;    // none: all
    std::vector<bool> IsUseLevelManagerAIBornItemBornMore;  // none: all
    std::vector<int> PlayerNumAddNumArray;                  // four for each entry, by number of players
    std::vector<int> NumLimit;                              // alive at a time
    bool IsRandomPosX;
    std::vector<int> RandomPosRangeX;  // whole units; the second is excluded
    bool IsRandomPosY;
    std::vector<int> RandomPosRangeY;  // whole units; the second is excluded
});

}  // namespace vobrk
