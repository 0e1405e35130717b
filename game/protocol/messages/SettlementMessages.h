#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BalanceMessages.h"
#include "game/protocol/messages/RunMessages.h"
#include "game/protocol/messages/TaskMessages.h"
#include "game/protocol/messages/VitalityMessages.h"

// The end of a run and its rewards; what was not confirmed is sent again.
namespace vobrk {

#define C2S_Count_FIELDS(FIELD)                         \
    FIELD(String, uid)                                  \
    FIELD(String, roomId)                               \
    FIELD(Strings, roomUidArray)                        \
    FIELD(Strings, characterName)                       \
    FIELD(Ints, characterLevel)                         \
    FIELD(Ints, characterSkin)                          \
    FIELD(Ints, rewardMulArray)                         \
    FIELD(Ints, personalCountArray)                     \
    FIELD(int, gameTime)                                \
    FIELD(int, gameType)                                \
    FIELD(int, difficulty)                              \
    FIELD(String, gameTypeOtherMessage)                 \
    FIELD(int, gameResult)                              \
    FIELD(int, totalReward)                             \
    FIELD(int, exp)                                     \
    FIELD(std::vector<C2S_DailyTask>, dailyTask)        \
    FIELD(std::vector<C2S_DailyTask>, achievemenetTask) \
    FIELD(int, certificateNum)                          \
    FIELD(Strings, roomNickNameArray)                   \
    FIELD(String, passCountConfig)                      \
    FIELD(MoneyData, moneyData)                         \
    FIELD(String, configType)                           \
    FIELD(String, valueType)                            \
    FIELD(String, moneyDataType)                        \
    FIELD(std::vector<MaterialData>, materialData)      \
    FIELD(String, materialDataType)                     \
    FIELD(int, level)                                   \
    FIELD(int, factorNum)                               \
    FIELD(int, numOfPeriods)                            \
    FIELD(Strings, headFrame)
MESSAGE(C2S_Count, 25)

// Everything of earlier runs that the server has not confirmed.
#define C2S_ResendCount_FIELDS(FIELD)                             \
    FIELD(String, uid)                                            \
    FIELD(std::vector<C2S_Count>, countArray)                     \
    FIELD(std::vector<C2S_Revive>, reviveArray)                   \
    FIELD(std::vector<C2S_UseVitality>, vitalityArray)            \
    FIELD(std::vector<C2S_EnterAffixation>, enterAffixationArray) \
    FIELD(std::vector<C2S_UseMaterial>, materialArray)
MESSAGE(C2S_ResendCount, 79)

#define S2C_CountConfirm_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)             \
    FIELD(String, uid)                 \
    FIELD(Strings, countRoomNameArray) \
    FIELD(Strings, reviveId)           \
    FIELD(Strings, useVitality)        \
    FIELD(Strings, enterAffixation)    \
    FIELD(Strings, useMaterial)
MESSAGE(S2C_CountConfirm, 99)

#define ProcessData_FIELDS(FIELD) FIELD(int, totalGameType) FIELD(int, level)
MESSAGE(ProcessData, 116)

#define C2S_ResendConfirm_FIELDS(FIELD) \
    FIELD(String, uid)                  \
    FIELD(Strings, countRoomNameArray)  \
    FIELD(Strings, reviveId)            \
    FIELD(Strings, useVitality)         \
    FIELD(Strings, enterAffixation)     \
    FIELD(Strings, useMaterial)
MESSAGE(C2S_ResendConfirm, 145)

}  // namespace vobrk
