#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/protocol/messages/SeasonTalentMessages.h"
#include "game/protocol/messages/SeasonTeamMessages.h"
#include "game/protocol/messages/TaskMessages.h"

// The season as a whole, its pass and privileges.
namespace vobrk {

#define C2S_SeasonBattlePass_FIELDS(FIELD) FIELD(String, uid) FIELD(int, battleId)
MESSAGE(C2S_SeasonBattlePass, 413)

#define S2C_SeasonBattlePass_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                 \
    FIELD(int, curStageBattlePassId)       \
    FIELD(int64_t, curStageRemainTime)     \
    FIELD(int, battlePassBuyType)          \
    FIELD(int, battlePassLevel)            \
    FIELD(int, battlePassExp)              \
    FIELD(Ints, battlePassItem)            \
    FIELD(Ints, battlePassSpecialItem)     \
    FIELD(int, getNormalOverflowCount)     \
    FIELD(int, getSpecialOverflowCount)
MESSAGE(S2C_SeasonBattlePass, 414)

#define C2S_SeasonBattlePassGain_FIELDS(FIELD) FIELD(String, uid) FIELD(int, curBattlePassId)
MESSAGE(C2S_SeasonBattlePassGain, 415)

#define S2C_SeasonBattlePassGain_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(S2C_OpenBox, itemData)
MESSAGE(S2C_SeasonBattlePassGain, 416)

#define S2C_SeasonAdventureTask_FIELDS(FIELD)                \
    FIELD(int16_t, rtCode)                                   \
    FIELD(int, curBattlePassId)                              \
    FIELD(int, battlePassLevel)                              \
    FIELD(int, battlePassExp)                                \
    FIELD(int, curWeekExp)                                   \
    FIELD(std::vector<S2C_DailyTaskData>, dailyTaskData)     \
    FIELD(std::vector<S2C_DailyTaskData>, weeklyTaskData)    \
    FIELD(std::vector<S2C_DailyTaskData>, challengeTaskData) \
    FIELD(Ints, weeklyTaskFinishNum)                         \
    FIELD(Ints, allStageLevel)                               \
    FIELD(Ints, saveExtraExpArray)
MESSAGE(S2C_SeasonAdventureTask, 431)

#define S2C_SeasonPrivilegeReward_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                      \
    FIELD(int, finishGetDay)                    \
    FIELD(bool, isFinishGetDay)
MESSAGE(S2C_SeasonPrivilegeReward, 463)

#define S2C_SeasonAdventureInfo_FIELDS(FIELD)                \
    FIELD(int16_t, rtCode)                                   \
    FIELD(S2C_SeasonTalentPage, talentData)                  \
    FIELD(int, seasonId)                                     \
    FIELD(int64_t, remainTime)                               \
    FIELD(S2C_SeasonShopList, shopList)                      \
    FIELD(std::vector<S2C_SeasonBattlePass>, battlePassData) \
    FIELD(S2C_SeasonAdventureTask, taskData)                 \
    FIELD(bool, hasMessage)                                  \
    FIELD(bool, isLeader)                                    \
    FIELD(S2C_SeasonTeamInfo, teamInfo)                      \
    FIELD(int64_t, seasonTime)                               \
    FIELD(int, seasonNum)                                    \
    FIELD(bool, isHavePrivilegeCard)                         \
    FIELD(int, seasonLevel)                                  \
    FIELD(int, seasonExp)                                    \
    FIELD(S2C_SeasonPrivilegeReward, seasonPrivilegeReward)
MESSAGE(S2C_SeasonAdventureInfo, 426)

#define C2S_SeasonAdventureTask_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_SeasonAdventureTask, 430)

#define C2S_SeasonBattlePassGainOverflow_FIELDS(FIELD) FIELD(String, uid) FIELD(int, curBattlePassId)
MESSAGE(C2S_SeasonBattlePassGainOverflow, 452)

#define C2S_SeasonBattlePassBuyLevel_FIELDS(FIELD) \
    FIELD(String, uid)                             \
    FIELD(int, curBattlePassId)                    \
    FIELD(int, buyLevel)
MESSAGE(C2S_SeasonBattlePassBuyLevel, 454)

#define C2S_SeasonPrivilegeReward_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_SeasonPrivilegeReward, 464)

}  // namespace vobrk
