#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BalanceMessages.h"

// Cards, card pages and card pools.
namespace vobrk {

#define CardPackageData_FIELDS(FIELD) FIELD(String, cardPackage) FIELD(int, level)
MESSAGE(CardPackageData, 83)

#define C2S_LevelUpCardPackage_FIELDS(FIELD) FIELD(String, uid) FIELD(String, cardPackage)
MESSAGE(C2S_LevelUpCardPackage, 84)

#define S2C_LevelUpCardPackage_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                   \
    FIELD(CardPackageData, packageData)      \
    FIELD(MoneyData, moneyData)
MESSAGE(S2C_LevelUpCardPackage, 85)

#define NewCardData_FIELDS(FIELD) FIELD(String, newCardPackageConfig) FIELD(int, level)
MESSAGE(NewCardData, 102)

#define NewCardPageData_FIELDS(FIELD)    \
    FIELD(String, name)                  \
    FIELD(Strings, newCardPackageConfig) \
    FIELD(bool, isWear)
MESSAGE(NewCardPageData, 103)

#define C2S_AddMaterial_FIELDS(FIELD) FIELD(String, uid) FIELD(int, materialId) FIELD(int, num)
MESSAGE(C2S_AddMaterial, 117)

#define C2S_RandomCardPool_FIELDS(FIELD) \
    FIELD(String, uid)                   \
    FIELD(String, newCardPoolConfig)     \
    FIELD(int, num)                      \
    FIELD(int, costIndex)
MESSAGE(C2S_RandomCardPool, 119)

#define CardPoolData_FIELDS(FIELD) FIELD(String, newCardPoolConfig) FIELD(int, rewardNum)
MESSAGE(CardPoolData, 121)

#define S2C_RandomCardPool_FIELDS(FIELD)                       \
    FIELD(int16_t, rtCode)                                     \
    FIELD(Strings, newCardPackgeArray)                         \
    FIELD(std::vector<MaterialData>, materialDataArray)        \
    FIELD(std::vector<MaterialData>, materialessenceDataArray) \
    FIELD(CardPoolData, cardPoolData)
MESSAGE(S2C_RandomCardPool, 120)

#define C2S_ChangeNewCardPage_FIELDS(FIELD) \
    FIELD(String, uid)                      \
    FIELD(int, index)                       \
    FIELD(Strings, newCardPackageConfig)
MESSAGE(C2S_ChangeNewCardPage, 122)

#define S2C_ChangeNewCardPage_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                  \
    FIELD(int, index)                       \
    FIELD(Strings, newCardPackageConfig)
MESSAGE(S2C_ChangeNewCardPage, 123)

#define C2S_WearCardPage_FIELDS(FIELD) FIELD(String, uid) FIELD(int, index)
MESSAGE(C2S_WearCardPage, 130)

#define S2C_WearCardPage_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(int, index)
MESSAGE(S2C_WearCardPage, 131)

#define C2S_ChangeCardPageName_FIELDS(FIELD) FIELD(String, uid) FIELD(int, index) FIELD(String, name)
MESSAGE(C2S_ChangeCardPageName, 132)

#define S2C_ChangeCardPageName_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(int, index) FIELD(String, name)
MESSAGE(S2C_ChangeCardPageName, 133)

#define C2S_LevelCard_FIELDS(FIELD) FIELD(String, uid) FIELD(String, newCardPackageConfig)
MESSAGE(C2S_LevelCard, 134)

#define S2C_LevelCard_FIELDS(FIELD)     \
    FIELD(int16_t, rtCode)              \
    FIELD(String, newCardPackageConfig) \
    FIELD(int, level)
MESSAGE(S2C_LevelCard, 135)

#define C2S_RandomCardReward_FIELDS(FIELD) FIELD(String, uid) FIELD(String, newCardPoolConfig)
MESSAGE(C2S_RandomCardReward, 136)

#define S2C_RandomCardReward_FIELDS(FIELD)                     \
    FIELD(int16_t, rtCode)                                     \
    FIELD(Strings, newCardPackge)                              \
    FIELD(std::vector<MaterialData>, materialData)             \
    FIELD(std::vector<MaterialData>, materialessenceDataArray) \
    FIELD(CardPoolData, cardPoolData)
MESSAGE(S2C_RandomCardReward, 137)

#define C2S_RefreshCardPool_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_RefreshCardPool, 138)

#define RefreshCardPoolData_FIELDS(FIELD) \
    FIELD(int, rewardNum)                 \
    FIELD(int64_t, overTime)              \
    FIELD(String, cardpoolCofing)
MESSAGE(RefreshCardPoolData, 140)

#define S2C_RefreshCardPool_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                \
    FIELD(int64_t, curServerTime)         \
    FIELD(std::vector<RefreshCardPoolData>, refreshCardpoolData)
MESSAGE(S2C_RefreshCardPool, 139)

#define C2S_GetAllNewPackageCard_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_GetAllNewPackageCard, 144)

#define C2S_CrystalToStone_FIELDS(FIELD) FIELD(String, uid) FIELD(int, gainNum)
MESSAGE(C2S_CrystalToStone, 228)

#define S2C_CrystalToStone_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)               \
    FIELD(String, dgMessage)             \
    FIELD(int, gainNum)                  \
    FIELD(int, num)
MESSAGE(S2C_CrystalToStone, 229)

}  // namespace vobrk
