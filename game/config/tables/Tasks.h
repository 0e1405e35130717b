#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(TaskConfig, {
    int ID;
    int CheckType;
    std::vector<int> ActiveValue, BoxID;
    int IsRefresh;
    std::vector<int> Type;
    std::vector<std::string> Config;
    std::vector<int> Num, NeedNumType;
    std::vector<std::string> NeedNumConfig;
    std::vector<int> NeedNum, MoneyType, CanExchangeNum;
    std::string CommonRuleId, BackgroundUISprite, LobbyIconUISprite, LobbyActivityName_TxLocalize,
        MoneyIntroduce_TxLocalize, WarnIntroduce_TxLocalize, ActivityName_TxLocalize, LobbySwiperSprite;
    int IsSwiper;
});

CONFIG_TABLE(DailyTaskConfig, {
    int ID;
    int Num, RewardType, RewardNum;
    std::string Name_TxLocalize;
    int RewardActivevalue, TaskType, CheckType;
    std::vector<int> SpecialTaskType, SpecialActiveNum, SpecialRewardType;
    std::vector<std::string> SpecialRewardConfig;
    std::vector<int> SpecialRewardNum, SpecialRepeatNum;
    int SpecialRepeatType;
    std::string SpecialName_TxLocalize;
});

CONFIG_TABLE(DailyTaskComboConfig, {
    int ID;
    int LowerLevelLimit, UpperLevelLimit;
    std::vector<int> TaskCombo;
    int TaskType;
});

CONFIG_TABLE(AchievementConfig, {
    int ID;
    int NeedNum, ProgramNum;
    std::string IconSprite, Name_TxLocalize, Target_TxLocalize, Introduce_TxLocalize, CardConfig;
    int OpenTreasureId;
});

}  // namespace vobrk
