#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BalanceMessages.h"
#include "game/protocol/messages/CardMessages.h"
#include "game/protocol/messages/RoleMessages.h"

// The operator's commands to the server. The game sends none of them.
namespace vobrk {

#define C2S_DeleCache_FIELDS(FIELD) FIELD(String, uid) FIELD(Secret, password)
MESSAGE(C2S_DeleCache, 93)

#define S2C_DeleCache_FIELDS(FIELD) FIELD(int, rt)
MESSAGE(S2C_DeleCache, 94)

#define C2S_ResetVitality_FIELDS(FIELD) FIELD(String, uid) FIELD(Secret, password)
MESSAGE(C2S_ResetVitality, 163)

#define C2S_RefreshDailyTask_FIELDS(FIELD) FIELD(String, uid) FIELD(Secret, password)
MESSAGE(C2S_RefreshDailyTask, 166)

#define C2S_UpdatePlayerInfo_FIELDS(FIELD)            \
    FIELD(String, uid)                                \
    FIELD(std::vector<S2C_RoleData>, roleData)        \
    FIELD(String, moneyData)                          \
    FIELD(std::vector<MaterialData>, materialData)    \
    FIELD(String, cheat)                              \
    FIELD(std::vector<NewCardData>, newCardDataArray) \
    FIELD(String, totalRecharge)                      \
    FIELD(String, giftpackContents)                   \
    FIELD(String, vitality)                           \
    FIELD(String, giftpackRandom)                     \
    FIELD(Secret, password)                           \
    FIELD(int, hp)                                    \
    FIELD(String, newTime)
MESSAGE(C2S_UpdatePlayerInfo, 185)

#define C2S_DeleteCache_FIELDS(FIELD) FIELD(String, uid) FIELD(Secret, password)
MESSAGE(C2S_DeleteCache, 191)

#define S2C_ConsoleRtCode_FIELDS(FIELD) FIELD(int16_t, rtCode)
MESSAGE(S2C_ConsoleRtCode, 192)

#define C2S_Con_RefreshShopList_FIELDS(FIELD) FIELD(String, uid) FIELD(Secret, password)
MESSAGE(C2S_Con_RefreshShopList, 201)

#define C2S_Con_isMaintance_FIELDS(FIELD) FIELD(bool, isMaintance) FIELD(Secret, password)
MESSAGE(C2S_Con_isMaintance, 202)

#define C2S_Con_PlaceAnOrder_FIELDS(FIELD) \
    FIELD(String, uid)                     \
    FIELD(String, orderNumber)             \
    FIELD(int, gifpackID)                  \
    FIELD(int, gifpackNum)                 \
    FIELD(Secret, password)
MESSAGE(C2S_Con_PlaceAnOrder, 203)

#define C2S_Con_PlayerSaveMysql_FIELDS(FIELD) FIELD(String, uid) FIELD(Secret, password)
MESSAGE(C2S_Con_PlayerSaveMysql, 224)

#define C2S_AddMaterial2_FIELDS(FIELD) \
    FIELD(String, uid)                 \
    FIELD(Secret, password)            \
    FIELD(int, id)                     \
    FIELD(String, config)              \
    FIELD(int, num)
MESSAGE(C2S_AddMaterial2, 225)

#define C2S_Con_Tranfer_FIELDS(FIELD) FIELD(int, type) FIELD(String, cid) FIELD(Secret, password)
MESSAGE(C2S_Con_Tranfer, 232)

#define S2C_Con_Tranfer_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(Strings, cids) FIELD(Strings, cids2)
MESSAGE(S2C_Con_Tranfer, 233)

#define C2S_Con_LoadIntoRedis_FIELDS(FIELD) FIELD(String, uid) FIELD(Secret, password)
MESSAGE(C2S_Con_LoadIntoRedis, 234)

}  // namespace vobrk
