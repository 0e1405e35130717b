#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Anniversary and memoirs.
namespace vobrk {

#define S2C_MemoirsInfoData_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                \
    FIELD(int64_t, registerTime)          \
    FIELD(int, day)                       \
    FIELD(int, hunterLevel)               \
    FIELD(String, smallHeadId)            \
    FIELD(String, playerHeadFrame)        \
    FIELD(int, unlockAchieveNum)          \
    FIELD(int, totalAchieveNum)           \
    FIELD(int, achievePecentage)          \
    FIELD(String, characterID)            \
    FIELD(int, skinIndex)                 \
    FIELD(int, talentNum)                 \
    FIELD(int, skinNum)                   \
    FIELD(int, unlockSkinNum)             \
    FIELD(int, unlockLegSkinNum)          \
    FIELD(int, unlockCharacterNum)        \
    FIELD(int, unlockSkinPecentage)       \
    FIELD(int, starLevel)                 \
    FIELD(int, cardLevel)                 \
    FIELD(int, totalCardLevel)            \
    FIELD(int, totalSummonCardNum)        \
    FIELD(int, orangeCardNum)             \
    FIELD(int, prupleCardNum)             \
    FIELD(int, orangePecentage)           \
    FIELD(int, purplePecentage)           \
    FIELD(int, cardPackageID)             \
    FIELD(int, unlockPetNum)              \
    FIELD(String, petID)                  \
    FIELD(int, petStarLevel)              \
    FIELD(int, petLevel)                  \
    FIELD(int, relicScore)                \
    FIELD(int, relicType)                 \
    FIELD(Ints, honorIDArray)             \
    FIELD(Ints, honorPecentageArray)
MESSAGE(S2C_MemoirsInfoData, 294)

#define C2S_AnniversarySign_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_AnniversarySign, 299)

#define S2C_AnniversarySign_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                \
    FIELD(String, dgMessage)              \
    FIELD(S2C_OpenBox, itemData)
MESSAGE(S2C_AnniversarySign, 300)

#define C2S_AnniversaryCakeInfoData_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_AnniversaryCakeInfoData, 301)

#define S2C_AnniversaryCakeInfoData_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                        \
    FIELD(int, anniversCystalNum)                 \
    FIELD(int, curNum)                            \
    FIELD(S2C_OpenBox, itemData)
MESSAGE(S2C_AnniversaryCakeInfoData, 302)

#define C2S_GetAnniversaryLotteryReward_FIELDS(FIELD) FIELD(String, uid) FIELD(int, type)
MESSAGE(C2S_GetAnniversaryLotteryReward, 303)

#define S2C_GetAnniversaryLotteryReward_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                            \
    FIELD(String, dgMessage)                          \
    FIELD(int, curNum)                                \
    FIELD(int, useNum)                                \
    FIELD(S2C_OpenBox, itemData)
MESSAGE(S2C_GetAnniversaryLotteryReward, 304)

#define C2S_AnniversaryExchangeReward_FIELDS(FIELD) FIELD(String, uid) FIELD(int, index)
MESSAGE(C2S_AnniversaryExchangeReward, 305)

#define S2C_AnniversaryExchangeReward_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                          \
    FIELD(String, dgMessage)                        \
    FIELD(int, anniversCystalNum)                   \
    FIELD(S2C_OpenBox, itemData)                    \
    FIELD(Ints, rewardStateArray)
MESSAGE(S2C_AnniversaryExchangeReward, 306)

#define C2S_OpenAnniversaryRewardView_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_OpenAnniversaryRewardView, 307)

#define S2C_OpenAnniversaryRewardView_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                          \
    FIELD(int, anniversCystalNum)                   \
    FIELD(Ints, rewardStateArray)
MESSAGE(S2C_OpenAnniversaryRewardView, 308)

#define S2C_AnniversaryInfoData_FIELDS(FIELD) \
    FIELD(int, finishAnniversarySignDay)      \
    FIELD(bool, isFinishAnniversarySign)      \
    FIELD(bool, isGetMemoirsShareReward)      \
    FIELD(S2C_AnniversaryCakeInfoData, anniversaryCakeInfoData)
MESSAGE(S2C_AnniversaryInfoData, 309)

#define C2S_MemoirsShareReward_FIELDS(FIELD) FIELD(String, uid) FIELD(int, type)
MESSAGE(C2S_MemoirsShareReward, 310)

#define S2C_MemoirsShareReward_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                   \
    FIELD(String, dgMessage)                 \
    FIELD(S2C_OpenBox, itemData)
MESSAGE(S2C_MemoirsShareReward, 311)

#define C2S_AnniversaryHitDragon_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_AnniversaryHitDragon, 313)

#define S2C_AnniversaryHitDragon_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                     \
    FIELD(String, dgMessage)                   \
    FIELD(int, energy)
MESSAGE(S2C_AnniversaryHitDragon, 314)

}  // namespace vobrk
