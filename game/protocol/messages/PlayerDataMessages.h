#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BalanceMessages.h"
#include "game/protocol/messages/BoxMessages.h"

// The player's balances, hunter level and unlocked features.
namespace vobrk {

MESSAGE(S2C_DiamondChange, 26, {
    int diamond;  // the new balance
});

MESSAGE(C2S_ReceivePlayerLevelItem, 61, {
    String uid;
    int playerLevelId;
});

MESSAGE(S2C_ReceivePlayerLevelItem, 62, {
    int16_t rtCode;
    String dgMessage;
    int playerLevelId;
});

MESSAGE(C2S_ShowUnlockItem, 67, {
    String uid;
    Ints itemData;  // what the lobby has announced now
});

MESSAGE(C2S_AddMoney, 73, {
    String uid;
    MoneyData moneyData;
});

MESSAGE(C2S_AddCertificateNum, 78, {
    String uid;
    int addCertificateNum;
});

MESSAGE(C2S_LevelUpHunter, 164, { String uid; });

MESSAGE(S2C_LevelUpHunter, 165, {
    int16_t rtCode;
    int curHunterLevel;  // a key of NewHunterConfig
    S2C_OpenBox openBoxData;
});

MESSAGE(C2S_RefreshPlayerData, 204, {
    String uid;
    Ints type;  // none: all
});

MESSAGE(S2C_RefreshPlayerData, 205, {
    Ints type;  // as MaterialData.id
    Strings config;
    Ints Num;  // the new balances
});

}  // namespace vobrk
