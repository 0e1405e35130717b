#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BalanceMessages.h"
#include "game/protocol/messages/CardMessages.h"
#include "game/protocol/messages/RoleMessages.h"

// The operator's commands to the server. The game sends none of them.
namespace vobrk {

MESSAGE(C2S_DeleCache, 93, {
    String uid;
    Secret password;
});

MESSAGE(S2C_DeleCache, 94, { int rt; });

MESSAGE(C2S_ResetVitality, 163, {
    String uid;
    Secret password;
});

MESSAGE(C2S_RefreshDailyTask, 166, {
    String uid;
    Secret password;
});

// Replaces a player's whole record.
MESSAGE(C2S_UpdatePlayerInfo, 185, {
    String uid;
    std::vector<S2C_RoleData> roleData;
    String moneyData;
    std::vector<MaterialData> materialData;
    String cheat;
    std::vector<NewCardData> newCardDataArray;
    String totalRecharge, giftpackContents, vitality, giftpackRandom;
    Secret password;
    int hp;
    String newTime;
});

MESSAGE(C2S_DeleteCache, 191, {
    String uid;
    Secret password;
});

MESSAGE(S2C_ConsoleRtCode, 192, { int16_t rtCode; });

MESSAGE(C2S_Con_RefreshShopList, 201, {
    String uid;
    Secret password;
});

MESSAGE(C2S_Con_isMaintance, 202, {
    bool isMaintance;
    Secret password;
});

MESSAGE(C2S_Con_PlaceAnOrder, 203, {
    String uid, orderNumber;
    int gifpackID, gifpackNum;
    Secret password;
});

MESSAGE(C2S_Con_PlayerSaveMysql, 224, {
    String uid;
    Secret password;
});

MESSAGE(C2S_AddMaterial2, 225, {
    String uid;
    Secret password;
    int id;
    String config;
    int num;
});

// Moves an account of a channel.
MESSAGE(C2S_Con_Tranfer, 232, {
    int type;
    String cid;
    Secret password;
});

MESSAGE(S2C_Con_Tranfer, 233, {
    int16_t rtCode;
    Strings cids, cids2;
});

MESSAGE(C2S_Con_LoadIntoRedis, 234, {
    String uid;
    Secret password;
});

}  // namespace vobrk
