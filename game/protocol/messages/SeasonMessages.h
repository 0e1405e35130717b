#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/protocol/messages/SeasonTalentMessages.h"
#include "game/protocol/messages/SeasonTeamMessages.h"
#include "game/protocol/messages/TaskMessages.h"

// The season as a whole, its pass and privileges.
namespace vobrk {

MESSAGE(C2S_SeasonBattlePass, 413, {
    String uid;
    int battleId;
});

MESSAGE(S2C_SeasonBattlePass, 414, {
    int16_t rtCode;
    int curStageBattlePassId;  // -1: none now
    int64_t curStageRemainTime;
    int battlePassBuyType;  // 1: the advanced track is bought
    int battlePassLevel, battlePassExp;
    Ints battlePassItem;  // by level; 1: taken
    Ints battlePassSpecialItem;
    int getNormalOverflowCount;  // rewards beyond the last level
    int getSpecialOverflowCount;
});

MESSAGE(C2S_SeasonBattlePassGain, 415, {
    String uid;
    int curBattlePassId;
});

MESSAGE(S2C_SeasonBattlePassGain, 416, {
    int16_t rtCode;
    S2C_OpenBox itemData;
});

MESSAGE(S2C_SeasonAdventureTask, 431, {
    int16_t rtCode;
    int curBattlePassId, battlePassLevel, battlePassExp;
    int curWeekExp;  // 10000 × from tasks + caught up
    std::vector<S2C_DailyTaskData> dailyTaskData, weeklyTaskData, challengeTaskData;
    Ints weeklyTaskFinishNum;  // how often each weekly one was done
    Ints allStageLevel;        // of each stage's pass
    Ints saveExtraExpArray;    // by stage: kept until the privilege card is bought
});

MESSAGE(S2C_SeasonPrivilegeReward, 463, {
    int16_t rtCode;
    int finishGetDay;
    bool isFinishGetDay;
});

// All of the player's season.
MESSAGE(S2C_SeasonAdventureInfo, 426, {
    int16_t rtCode;
    S2C_SeasonTalentPage talentData;
    int seasonId;  // a key of SeasonConfig
    int64_t remainTime;
    S2C_SeasonShopList shopList;
    std::vector<S2C_SeasonBattlePass> battlePassData;  // by stage
    S2C_SeasonAdventureTask taskData;
    bool hasMessage;  // from the team
    bool isLeader;
    S2C_SeasonTeamInfo teamInfo;
    int64_t seasonTime;  // when the next talent point comes
    int seasonNum;       // from 1
    bool isHavePrivilegeCard;
    int seasonLevel, seasonExp;
    S2C_SeasonPrivilegeReward seasonPrivilegeReward;
});

MESSAGE(C2S_SeasonAdventureTask, 430, { String uid; });

MESSAGE(C2S_SeasonBattlePassGainOverflow, 452, {
    String uid;
    int curBattlePassId;
});

MESSAGE(C2S_SeasonBattlePassBuyLevel, 454, {
    String uid;
    int curBattlePassId, buyLevel;
});

MESSAGE(C2S_SeasonPrivilegeReward, 464, { String uid; });

}  // namespace vobrk
