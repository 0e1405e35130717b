#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/RoleMessages.h"
#include "game/protocol/messages/ShopMessages.h"

// Season talents and shop.
namespace vobrk {

#define C2S_SeasonTalent_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_SeasonTalent, 417)

#define S2C_SeasonTalent_FIELDS(FIELD)  \
    FIELD(int16_t, rtCode)              \
    FIELD(Ints, talentPageStateArray)   \
    FIELD(Strings, talentPageNameArray) \
    FIELD(int, talentNum)               \
    FIELD(int, talentExp)               \
    FIELD(int, talentPage)
MESSAGE(S2C_SeasonTalent, 418)

#define C2S_SeasonTalentPage_FIELDS(FIELD) FIELD(String, uid) FIELD(int, talentPage)
MESSAGE(C2S_SeasonTalentPage, 419)

#define S2C_SeasonTalentPage_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                 \
    FIELD(TalentPageData, talentPageData)  \
    FIELD(int, talentNum)
MESSAGE(S2C_SeasonTalentPage, 420)

#define C2S_SeasonUnLockTalentPage_FIELDS(FIELD) FIELD(String, uid) FIELD(int, talentPage)
MESSAGE(C2S_SeasonUnLockTalentPage, 421)

#define C2S_SeasonResetTalentPage_FIELDS(FIELD) FIELD(String, uid) FIELD(int, talentPage)
MESSAGE(C2S_SeasonResetTalentPage, 422)

#define C2S_SeasonReNameTalentPage_FIELDS(FIELD) \
    FIELD(String, uid)                           \
    FIELD(int, talentPage)                       \
    FIELD(String, talentPageName)
MESSAGE(C2S_SeasonReNameTalentPage, 423)

#define S2C_SeasonReNameTalentPage_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, talentPageName)
MESSAGE(S2C_SeasonReNameTalentPage, 424)

#define C2S_SeasonUpGradeTalent_FIELDS(FIELD) \
    FIELD(String, uid)                        \
    FIELD(int, talentPage)                    \
    FIELD(int, talentID)                      \
    FIELD(int, upGradeType)
MESSAGE(C2S_SeasonUpGradeTalent, 425)

#define S2C_SeasonShopList_FIELDS(FIELD)        \
    FIELD(int16_t, rtCode)                      \
    FIELD(std::vector<ShopData>, shopDataArray) \
    FIELD(int64_t, curServerTime)
MESSAGE(S2C_SeasonShopList, 427)

#define C2S_SeasonShopBuy_FIELDS(FIELD) FIELD(String, uid) FIELD(int, id) FIELD(int64_t, curServerTime)
MESSAGE(C2S_SeasonShopBuy, 428)

#define S2C_SeasonShopBuy_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)              \
    FIELD(int, id)                      \
    FIELD(Ints, type)                   \
    FIELD(Strings, config)              \
    FIELD(Ints, Num)                    \
    FIELD(ShopData, shopData)
MESSAGE(S2C_SeasonShopBuy, 429)

#define C2S_SeasonShopList_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_SeasonShopList, 453)

}  // namespace vobrk
