#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Achievements.
CONFIG_TABLE(AchievementConfig, {
    int ID;  // category × 10000 + number; the last row has the highest category
    int NeedNum, ProgramNum;
    std::string IconSprite, Name_TxLocalize, Target_TxLocalize, Introduce_TxLocalize;
    KEY_OF(CardConfig) std::string CardConfig;  // for players who wear it
    KEY_OF(NewTreasureConfig) int OpenTreasureId;
    int MostInRun;  // this and the next two are the same as in DailyTaskConfig
    std::vector<int> GameType;
    int Chapter;
    int Tier;                                 // of the chapter; 0: any
    bool IsAlone;                             // only for a player who is alone
    KEY_OF(PropertyConfig) std::string Hero;  // alone with this hero; empty: any
});

// Activities in which players exchange items. Row 1 is the board of the daily tasks.
CONFIG_TABLE(TaskConfig, {
    int ID;
    int CheckType;                 // 1: an exchange
    std::vector<int> ActiveValue;  // points for each box of the board
    KEY_OF(NewTreasureConfig) std::vector<int> BoxID;
    int IsRefresh;
    std::vector<int> Type;
    REWARD_OF(Type) std::vector<std::string> Config;
    std::vector<int> Num;
    KEY_OF(MaterialConfig) std::vector<int> NeedNumType;
    std::vector<std::string> NeedNumConfig;
    std::vector<int> NeedNum;
    KEY_OF(MaterialConfig) std::vector<int> MoneyType;  // balances shown above
    std::vector<int> CanExchangeNum;
    KEY_OF(CommonRuleConfig) std::string CommonRuleId;
    std::string BackgroundUISprite, LobbyIconUISprite, LobbyActivityName_TxLocalize,
        MoneyIntroduce_TxLocalize, WarnIntroduce_TxLocalize, ActivityName_TxLocalize, LobbySwiperSprite;
    int IsSwiper;
});

// Tasks that count something. They are daily, weekly, for a season or for returning players.
CONFIG_TABLE(DailyTaskConfig, {
    int ID;
    int Num;  // the count that is needed
    KEY_OF(MaterialConfig) int RewardType;
    int RewardNum;
    std::string Name_TxLocalize;
    int RewardActivevalue;  // points for the boxes
    int TaskType;
    int CheckType;  // where its button leads; -1: none
    // 10 weekly, 11 returning player, 201 to 203 season; the next five go with it
    std::vector<int> SpecialTaskType;
    std::vector<int> SpecialActiveNum;
    std::vector<int> SpecialRewardType;
    REWARD_OF(SpecialRewardType) std::vector<std::string> SpecialRewardConfig;
    std::vector<int> SpecialRewardNum, SpecialRepeatNum;
    int SpecialRepeatType;  // 0: comes again tomorrow
    std::string SpecialName_TxLocalize;
    int Bounty;     // 1: one of each day's five; 2, 3: two easy and two hard ones are drawn; 0: never
    int MostInRun;  // how often it can count in a won run; the service cuts higher counts
    KEY_OF(UnlockItemConfig) int Unlock;  // a bounty only for players who have this; 0: for all
    std::vector<int> GameType;            // counts only in these modes; empty: in all
    int Chapter;                          // counts only in long runs of this chapter, 1 to 4; 0: everywhere
});

// Not used yet.
CONFIG_TABLE(DailyTaskComboConfig, {
    int ID;
    int LowerLevelLimit, UpperLevelLimit;
    KEY_OF(DailyTaskConfig) std::vector<int> TaskCombo;
    int TaskType;
});

}  // namespace vobrk
