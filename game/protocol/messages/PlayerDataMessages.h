#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BalanceMessages.h"
#include "game/protocol/messages/BoxMessages.h"

// The player's balances, hunter level and unlocked features.
namespace vobrk {

#define S2C_DiamondChange_FIELDS(FIELD) FIELD(int, diamond)
MESSAGE(S2C_DiamondChange, 26)

#define C2S_ReceivePlayerLevelItem_FIELDS(FIELD) FIELD(String, uid) FIELD(int, playerLevelId)
MESSAGE(C2S_ReceivePlayerLevelItem, 61)

#define S2C_ReceivePlayerLevelItem_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                       \
    FIELD(String, dgMessage)                     \
    FIELD(int, playerLevelId)
MESSAGE(S2C_ReceivePlayerLevelItem, 62)

#define C2S_ShowUnlockItem_FIELDS(FIELD) FIELD(String, uid) FIELD(Ints, itemData)
MESSAGE(C2S_ShowUnlockItem, 67)

#define C2S_AddMoney_FIELDS(FIELD) FIELD(String, uid) FIELD(MoneyData, moneyData)
MESSAGE(C2S_AddMoney, 73)

#define C2S_AddCertificateNum_FIELDS(FIELD) FIELD(String, uid) FIELD(int, addCertificateNum)
MESSAGE(C2S_AddCertificateNum, 78)

#define C2S_LevelUpHunter_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_LevelUpHunter, 164)

#define S2C_LevelUpHunter_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)              \
    FIELD(int, curHunterLevel)          \
    FIELD(S2C_OpenBox, openBoxData)
MESSAGE(S2C_LevelUpHunter, 165)

#define C2S_RefreshPlayerData_FIELDS(FIELD) FIELD(String, uid) FIELD(Ints, type)
MESSAGE(C2S_RefreshPlayerData, 204)

#define S2C_RefreshPlayerData_FIELDS(FIELD) FIELD(Ints, type) FIELD(Strings, config) FIELD(Ints, Num)
MESSAGE(S2C_RefreshPlayerData, 205)

}  // namespace vobrk
