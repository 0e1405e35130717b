#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(HuntingActivitySortConfig, {
    int Index;
    std::vector<int> ViewIndex;
    std::vector<std::string> Name_TxLocalize;
    std::string Title_TxLocalize;
});

CONFIG_TABLE(TurnActivityConfig, {
    int ID;
    std::vector<int> ActivityMaterial, GiftpackID;
    std::string Name_TxLocalize, Introduce_TxLocalize;
    std::vector<int> MaterialClear;
    std::string LobbyShortcutIcon, LobbyShortcutIconName, TitlePicName;
});

CONFIG_TABLE(FireBookConfig, {
    int ID;
    int Day, totalNum, RewardValue, BoxID, MultiTaskId, CheckType;
    std::string Name_TxLocalize;
});

CONFIG_TABLE(InviteConfig, {
    int ID;
    int Level, Index, target, InviteType, BoxID;
    std::string Name_TxLocalize;
});

CONFIG_TABLE(NewPlayerRevelConfig, {
    int RevelType;
    std::vector<int> DrawNumRequired, RewardType;
    std::vector<std::string> RewardConfig;
    std::vector<int> RewardNum, FinishRewardType;
    std::vector<std::string> FinishRewardConfig;
    std::vector<int> FinishRewardNum;
});

}  // namespace vobrk
