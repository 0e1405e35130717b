#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BalanceMessages.h"

// Characters with their skins, talents and property points.
namespace vobrk {

MESSAGE(C2S_Powerup, 9, {
    String uid, role;
    int power;  // the next star level
});

MESSAGE(S2C_Powerup, 10, {
    int16_t rtCode;
    String dgMessage, role;
    int power;
    MoneyData moneyData;
});

MESSAGE(C2S_UnlockRole, 11, {
    int type;
    String uid, role;
});

MESSAGE(S2C_UnlockRole, 12, {
    int16_t rtCode;
    String dgMessage, role;
    MoneyData moneyData;
});

// A talent and its level.
MESSAGE(S2C_TalentData, 34, {
    int talentId;  // a key of TalentConfig, in seasons of SeasonTalentConfig
    int level;
});

MESSAGE(TalentPageData, 100, {
    int id;  // a key of TalentPageConfig, in seasons the page's place
    std::vector<S2C_TalentData> talentDataArray;
    bool isWear;
});

MESSAGE(S2C_RoleData, 33, {
    String role;
    int roleLevel;  // stars; -1: not owned
    int curSkin;    // 0: the character's own looks
    Ints skinArray;
    int talentLevel;  // points for pages of type 0
    int talentExperience;
    std::vector<S2C_TalentData> talentArray;  // outside the pages
    std::vector<TalentPageData> talentPageArray;
    int normalTalentLevel;  // points for other pages
    Ints strengthenId;      // one for each property point, keys of PropertyStrengthenConfig
});

MESSAGE(C2S_AddTalent, 35, {
    String uid, role;
    int talent;
});

MESSAGE(S2C_AddTalent, 36, {
    int16_t rtCode;
    String dgMessage, role;
    int talent;
});

MESSAGE(C2S_ResetTalent, 37, { String uid, role; });

MESSAGE(S2C_ResetTalent, 38, {
    int16_t rtCode;
    String dgMessage;
});

MESSAGE(C2S_ChangeTalentExperience, 41, {
    String uid, role;
    int diamond;
});

MESSAGE(S2C_ChangeTalentExperience, 42, {
    int16_t rtCode;
    String dgMessage;
    int diamond;
    String role;
    int talentLevel, talentExperience;
});

MESSAGE(C2S_UseSkin, 43, {
    String uid, role;
    int skin;
});

MESSAGE(S2C_UseSkin, 44, {
    int16_t rtCode;
    String dgMessage, role;
    int skin;
});

MESSAGE(C2S_UnlockSkin, 45, {
    String uid, role;
    int skin;
});

MESSAGE(S2C_UnlockSkin, 46, {
    int16_t rtCode;
    String dgMessage, role;
    int skin;
    MoneyData moneyData;
});

MESSAGE(C2S_AddPropertyPoint, 104, {
    String uid, role;
    int strengthenId;  // a key of PropertyStrengthenConfig
});

MESSAGE(S2C_AddPropertyPoint, 105, {
    int16_t rtCode;
    String role;
    int strengthenId;
});

MESSAGE(C2S_ResetPropertyPoint, 106, { String uid, role; });

MESSAGE(S2C_ResetPropertyPoint, 107, {
    int16_t rtCode;
    String role;
});

MESSAGE(C2S_LevelUpNewTalent, 108, {
    String uid, role;
    int type;  // of the page that gets a point
});

MESSAGE(S2C_LevelUpNewTalent, 109, {
    int16_t rtCode;
    String role;
    int type;
});

MESSAGE(C2S_LearnNewTalent, 110, {
    String uid, role;
    int talentPageId;
    Ints talentIdArray;  // one for each level learned
});

MESSAGE(S2C_LearnNewTalent, 111, {
    int16_t rtCode;
    String role;
    int talentPageId;
    Ints talentIdArray;
});

MESSAGE(C2S_WearTalenPage, 112, {
    String uid, role;
    int talentPageId;
});

MESSAGE(S2C_WearTalenPage, 113, {
    int16_t rtCode;
    String role;
    int talentPageId;
});

MESSAGE(C2S_ResetNewTalent, 114, {
    String uid, role;
    int talentPageId;
});

MESSAGE(S2C_ResetNewTalent, 115, {
    int16_t rtCode;
    String role;
    int talentPageId;
});

}  // namespace vobrk
