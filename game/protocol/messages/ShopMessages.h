#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Shops, exchanges and limited-time items.
namespace vobrk {

MESSAGE(ShopData, 118, {
    int type;
    String config;
    int num;       // negative: an empty slot
    int costType;  // a key of MaterialConfig
    int costNum;
    int id;           // in season shops a key of SeasonBattlePassShopConfig; -1: the treasure box
    int canBuyCount;  // in season shops
});

MESSAGE(C2S_ShopList, 124, { String uid, outsideShopConfig; });

MESSAGE(S2C_ShopList, 125, {
    int16_t rtCode;
    String outsideShopConfig;
    int refreshTimeNumLeft;   // by hand
    int64_t curServerTime;    // in ms; purchases give it back
    int64_t nextRefreshTime;  // in ms
    std::vector<ShopData> shopDataArray;
});

MESSAGE(C2S_ShopBuy, 126, {
    String uid, outsideShopConfig;
    int index;  // the slot
    int64_t curServerTime;
});

MESSAGE(S2C_ShopBuy, 127, {
    int16_t rtCode;
    String outsideShopConfig;
    int index;
    Ints type;  // what was bought, as in S2C_OpenBox
    Strings config;
    Ints Num;
    ShopData shopData;  // the slot now
});

MESSAGE(C2S_RefreshShop, 128, {
    String uid, outsideShopConfig;
    int64_t curServerTime;
});

MESSAGE(S2C_RefreshShop, 129, {
    int16_t rtCode;
    String outsideShopConfig;
    int refreshTimeNumLeft;
    std::vector<ShopData> shopDataArray;
});

// Redeems a code.
MESSAGE(C2S_Exchange, 178, { String uid, ExchangeCode; });

MESSAGE(S2C_Exchange, 179, {
    int16_t rtCode;
    bool IsExchange;
    String ExchangeCode;
});

MESSAGE(C2S_ActivityExchange, 193, {
    String uid;
    int taskId;  // a key of TaskConfig
    int exchangeIndex, exchangeNum;
});

MESSAGE(S2C_ActivityExchange, 194, {
    int16_t rtCode;
    Ints remainNum;  // by option
    Ints typeArray;
    Strings configArray;
    Ints numArray;
});

MESSAGE(C2S_OpenExchangeView, 195, {
    String uid;
    int taskId;
});

MESSAGE(S2C_OpenExchangeView, 196, {
    int16_t rtCode;
    Ints remainNum;  // by option
});

// An item that the player has for a time.
MESSAGE(S2C_LimitedInfoData, 271, {
    int type;
    String id;
    int64_t limitedTime;  // Unix time
});

MESSAGE(RePlacedConfigData, 295, {
    String ID;             // a key of ChangeBaseSettingConfig
    int64_t replacedTime;  // Unix time of its end
});

// Gives a material for a box.
MESSAGE(C2S_Replacement, 312, {
    String uid;
    int type, num;
    String config;
    int boxID;
});

MESSAGE(C2S_ExplicitItemExchange, 337, {
    String uid;
    int type;
    String config;
    int num;
});

MESSAGE(S2C_ExplicitItemExchange, 338, {
    int16_t rtCode;
    S2C_OpenBox itemData;
});

MESSAGE(C2S_GiftVouchersExchange, 339, {
    String uid;
    int id, num;
});

MESSAGE(S2C_RefreshLimitedInfoData, 349, { std::vector<S2C_LimitedInfoData> limitedInfoData; });

MESSAGE(C2S_RequestLimitedInfoData, 363, { String uid; });

}  // namespace vobrk
