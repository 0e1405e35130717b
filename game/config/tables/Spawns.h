#pragma once
#include "game/config/Table.h"

namespace vobrk {

// A place where monsters appear, one after the other.
CONFIG_TABLE(AIBornConfig, {
    std::string ID;
    int LifeTime;  // -1: no limit
    int DelayActiveTime, Interval;
    KEY_OF(PrefabInitConfig) std::vector<std::string> AIPrefabName;
    std::vector<int> Probability;              // percent
    std::string SpecialBehaviourTree;          // replaces the tree that walks them to the place's target
    bool IsUseLevelManagerAIBornItemAddNum;    // the level may add monsters
    bool IsUseLevelManagerAIBornItemBornMore;  // the level may add a last round
    std::vector<int> PlayerNumAddNumArray;     // how many more, by number of players
    int Camp;                                  // 0: the template's
    int NumLimit;                              // how many can live at a time; 0: no limit
    std::vector<int> AddCardPlayerNum;         // how many of AddCard, by number of players; empty: all
    KEY_OF(CardConfig) std::vector<std::string> AddCard;
});

// Waves of monsters.
CONFIG_TABLE(BigAIBornConfig, {
    std::string ID;
    int DelayActiveTime;
    int LifeType;  // next wave: 0 by time, 1 when the last is dead, 2 in rounds, 3 in rounds of a dream
    int LifeTime;  // -1: no limit
    int Interval;
    int BornTime;    // spawns in a group
    int GroupTime;   // pause after a group
    int RandomType;  // the entry is drawn 0 each time, 1 once, 2 without repeats
    std::vector<int> Probability;
    KEY_OF(BigAIBornItemConfig) std::vector<std::string> BigAIBornItemConfig;
    int BigRound;                                                          // rounds, each with another entry
    int BigBornLoopNum;                                                    // groups before the boss
    KEY_OF(BigAIBornItemConfig) std::vector<std::string> AddAIBossConfig;  // by round
    std::vector<int> BornBossAddTime;                                      // additional pause after a boss
    std::vector<int> TotalBornNum;                                         // monsters, by round of the dream
    int IntervalRound;  // rounds of the dream from one boss to the next
});

// The monsters of a wave.
CONFIG_TABLE(BigAIBornItemConfig, {
    std::string ID;
    std::vector<int> Type;  // the group of places: the spawner's children with this number as their name
    KEY_OF(PrefabInitConfig) std::vector<std::string> PrefabName;
    std::vector<int> Num;
    std::vector<int> Camp;  // 0: the template's
    std::vector<std::string> SpecialBehaviourTree;
    std::vector<bool> IsUseLevelManagerAIBornItemAddNum;    // empty: true for all
    std::vector<bool> IsUseLevelManagerAIBornItemBornMore;  // empty: true for all
    std::vector<int> PlayerNumAddNumArray;                  // four for each entry, by number of players
    std::vector<int> NumLimit;                              // how many can live at a time
    bool IsRandomPosX;
    std::vector<int> RandomPosRangeX;  // whole units; the second is excluded
    bool IsRandomPosY;
    std::vector<int> RandomPosRangeY;  // whole units; the second is excluded
});

}  // namespace vobrk
