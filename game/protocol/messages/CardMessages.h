#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BalanceMessages.h"

// Cards, card pages and card pools.
namespace vobrk {

MESSAGE(CardPackageData, 83, {
    String cardPackage;
    int level;
});

MESSAGE(C2S_LevelUpCardPackage, 84, { String uid, cardPackage; });

MESSAGE(S2C_LevelUpCardPackage, 85, {
    int16_t rtCode;
    CardPackageData packageData;
    MoneyData moneyData;
});

MESSAGE(NewCardData, 102, {
    String newCardPackageConfig;  // the card, a key of NewCardPackageConfig
    int level;                    // 0: as it was drawn
});

MESSAGE(NewCardPageData, 103, {
    String name;
    Strings newCardPackageConfig;  // its cards
    bool isWear;
});

MESSAGE(C2S_AddMaterial, 117, {
    String uid;
    int materialId, num;
});

MESSAGE(C2S_RandomCardPool, 119, {
    String uid, newCardPoolConfig;
    int num;        // 1 or 10
    int costIndex;  // which of the prices is paid
});

MESSAGE(CardPoolData, 121, {
    String newCardPoolConfig;  // a key of NewCardPoolConfig
    int rewardNum;             // draws counted for the extra reward
});

MESSAGE(S2C_RandomCardPool, 120, {
    int16_t rtCode;
    Strings newCardPackgeArray;
    std::vector<MaterialData> materialDataArray;  // for cards that the player had
    std::vector<MaterialData> materialessenceDataArray;
    CardPoolData cardPoolData;
});

MESSAGE(C2S_ChangeNewCardPage, 122, {
    String uid;
    int index;  // of the page
    Strings newCardPackageConfig;
});

MESSAGE(S2C_ChangeNewCardPage, 123, {
    int16_t rtCode;
    int index;
    Strings newCardPackageConfig;
});

MESSAGE(C2S_WearCardPage, 130, {
    String uid;
    int index;
});

MESSAGE(S2C_WearCardPage, 131, {
    int16_t rtCode;
    int index;
});

MESSAGE(C2S_ChangeCardPageName, 132, {
    String uid;
    int index;
    String name;
});

MESSAGE(S2C_ChangeCardPageName, 133, {
    int16_t rtCode;
    int index;
    String name;
});

MESSAGE(C2S_LevelCard, 134, {
    String uid;
    String newCardPackageConfig;  // "all": every card that can be raised
});

MESSAGE(S2C_LevelCard, 135, {
    int16_t rtCode;
    String newCardPackageConfig;
    int level;
});

MESSAGE(C2S_RandomCardReward, 136, { String uid, newCardPoolConfig; });

MESSAGE(S2C_RandomCardReward, 137, {
    int16_t rtCode;
    Strings newCardPackge;
    std::vector<MaterialData> materialData, materialessenceDataArray;
    CardPoolData cardPoolData;
});

MESSAGE(C2S_RefreshCardPool, 138, { String uid; });

MESSAGE(RefreshCardPoolData, 140, {
    int rewardNum;          // as in CardPoolData
    int64_t overTime;       // in ms; -1: never
    String cardpoolCofing;  // a key of NewCardPoolConfig
});

MESSAGE(S2C_RefreshCardPool, 139, {
    int16_t rtCode;
    int64_t curServerTime;  // in ms
    std::vector<RefreshCardPoolData> refreshCardpoolData;
});

MESSAGE(C2S_GetAllNewPackageCard, 144, { String uid; });

MESSAGE(C2S_CrystalToStone, 228, {
    String uid;
    int gainNum;
});

MESSAGE(S2C_CrystalToStone, 229, {
    int16_t rtCode;
    String dgMessage;
    int gainNum, num;
});

}  // namespace vobrk
