#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/RoleMessages.h"
#include "game/protocol/messages/ShopMessages.h"

// Season talents and shop.
namespace vobrk {

MESSAGE(C2S_SeasonTalent, 417, { String uid; });

MESSAGE(S2C_SeasonTalent, 418, {
    int16_t rtCode;
    Ints talentPageStateArray;  // 1: unlocked
    Strings talentPageNameArray;
    int talentNum;  // free points
    int talentExp;
    int talentPage;  // the one that is worn
});

MESSAGE(C2S_SeasonTalentPage, 419, {
    String uid;
    int talentPage;
});

MESSAGE(S2C_SeasonTalentPage, 420, {
    int16_t rtCode;
    TalentPageData talentPageData;
    int talentNum;  // free points
});

MESSAGE(C2S_SeasonUnLockTalentPage, 421, {
    String uid;
    int talentPage;
});

MESSAGE(C2S_SeasonResetTalentPage, 422, {
    String uid;
    int talentPage;
});

MESSAGE(C2S_SeasonReNameTalentPage, 423, {
    String uid;
    int talentPage;
    String talentPageName;
});

MESSAGE(S2C_SeasonReNameTalentPage, 424, {
    int16_t rtCode;
    String talentPageName;
});

MESSAGE(C2S_SeasonUpGradeTalent, 425, {
    String uid;
    int talentPage, talentID, upGradeType;
});

MESSAGE(S2C_SeasonShopList, 427, {
    int16_t rtCode;
    std::vector<ShopData> shopDataArray;
    int64_t curServerTime;  // purchases give it back
});

MESSAGE(C2S_SeasonShopBuy, 428, {
    String uid;
    int id;
    int64_t curServerTime;
});

MESSAGE(S2C_SeasonShopBuy, 429, {
    int16_t rtCode;
    int id;
    Ints type;
    Strings config;
    Ints Num;
    ShopData shopData;
});

MESSAGE(C2S_SeasonShopList, 453, { String uid; });

}  // namespace vobrk
