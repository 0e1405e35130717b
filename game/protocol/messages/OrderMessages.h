#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Orders, payments and gift packs.
namespace vobrk {

MESSAGE(C2S_PlaceAnOrder, 167, {
    String uid;
    int gifpackID;  // a key of GiftpackConfig
    int gifpackNum;
});

MESSAGE(S2C_PlaceAnOrder, 168, {
    int16_t rtCode;
    String orderNumber;
});

MESSAGE(C2S_PaymentSuccessful, 169, {
    String uid, orderNumber;
    int type;  // 0 gift packs, 1 and 2 recommended ones, 3 a fund, 11 season pass, 12 privilege card
});

MESSAGE(S2C_GiftPackData, 177, {
    int gifpackID;     // a key of GiftpackConfig
    int totalbuyNum;   // -1: no limit
    int lavebuyNum;    // purchases left
    int64_t LaveTime;  // ms; negative: no end
    int ColumnType;    // where panels list it
    int GiftPackIndex, GiftPackType, GiftPackUIType;
});

MESSAGE(S2C_PaymentSuccessful, 170, {
    int16_t rtCode;
    Ints typeArray;
    Strings configArray;
    Ints numArray;
    std::vector<S2C_GiftPackData> giftpackArray;
});

MESSAGE(C2S_RefreshGiftPack, 235, {
    String uid;
    int giftpackIndex;
});

MESSAGE(S2C_GiftRefreshView, 238, {
    String giftpackIndex;  // a key of GiftPackRefreshConfig
    int refreshNum;        // left
    int refreshType;  // in slot 11: 0 free, 1 video, 2 refresh by video, 3 for money; from 4 on the currency
                      // of a refresh
    int refreshExpendNum;
    S2C_GiftPackData giftpack;
});

MESSAGE(S2C_RefreshGiftPack, 236, {
    int16_t rtCode;
    String dgMessage;
    std::vector<S2C_GiftRefreshView> giftpackRefreshArray;
});

MESSAGE(C2S_GetGiftPackForFree, 237, {
    String uid;
    int giftpackID;
    int freeType;  // 1: for watching a video
});

MESSAGE(S2C_BuyGiftInfo, 296, {
    int16_t rtCode;
    Ints giftIdArray, numArray, remainNumArray;
    int summonNum, isGet;
});

MESSAGE(C2S_GetRebateReward, 297, {
    String uid;
    int boxId, type;
});

MESSAGE(S2C_GetRebateReward, 298, {
    int16_t rtCode;
    int type;
    S2C_OpenBox itemData;
    S2C_BuyGiftInfo buyGiftInfoData;
});

MESSAGE(C2S_RecommendGift, 353, { String uid; });

MESSAGE(CommonStatesData, 466, { Ints states; });

MESSAGE(S2C_RecommendGift, 354, {
    int16_t rtCode;
    Ints pages;      // keys of GiftPackRecommendConfig
    Longs liveTime;  // Unix time of each one's end
    Ints paidIndex;  // the first pack of each that can be bought
    std::vector<CommonStatesData> freeGiftStatesArray;
});

MESSAGE(C2S_RecommendGiftFree, 355, {
    String uid;
    int page;
});

MESSAGE(C2S_GetChainGiftPackRewardForFree, 467, {
    String uid;
    int giftPackId;  // a key of NewTreasureConfig
});

}  // namespace vobrk
