#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BalanceMessages.h"

// Characters with their skins, talents and property points.
namespace vobrk {

#define C2S_Powerup_FIELDS(FIELD) FIELD(String, uid) FIELD(String, role) FIELD(int, power)
MESSAGE(C2S_Powerup, 9)

#define S2C_Powerup_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)        \
    FIELD(String, dgMessage)      \
    FIELD(String, role)           \
    FIELD(int, power)             \
    FIELD(MoneyData, moneyData)
MESSAGE(S2C_Powerup, 10)

#define C2S_UnlockRole_FIELDS(FIELD) FIELD(int, type) FIELD(String, uid) FIELD(String, role)
MESSAGE(C2S_UnlockRole, 11)

#define S2C_UnlockRole_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)           \
    FIELD(String, dgMessage)         \
    FIELD(String, role)              \
    FIELD(MoneyData, moneyData)
MESSAGE(S2C_UnlockRole, 12)

#define S2C_TalentData_FIELDS(FIELD) FIELD(int, talentId) FIELD(int, level)
MESSAGE(S2C_TalentData, 34)

#define TalentPageData_FIELDS(FIELD)                    \
    FIELD(int, id)                                      \
    FIELD(std::vector<S2C_TalentData>, talentDataArray) \
    FIELD(bool, isWear)
MESSAGE(TalentPageData, 100)

#define S2C_RoleData_FIELDS(FIELD)                      \
    FIELD(String, role)                                 \
    FIELD(int, roleLevel)                               \
    FIELD(int, curSkin)                                 \
    FIELD(Ints, skinArray)                              \
    FIELD(int, talentLevel)                             \
    FIELD(int, talentExperience)                        \
    FIELD(std::vector<S2C_TalentData>, talentArray)     \
    FIELD(std::vector<TalentPageData>, talentPageArray) \
    FIELD(int, normalTalentLevel)                       \
    FIELD(Ints, strengthenId)
MESSAGE(S2C_RoleData, 33)

#define C2S_AddTalent_FIELDS(FIELD) FIELD(String, uid) FIELD(String, role) FIELD(int, talent)
MESSAGE(C2S_AddTalent, 35)

#define S2C_AddTalent_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)          \
    FIELD(String, dgMessage)        \
    FIELD(String, role)             \
    FIELD(int, talent)
MESSAGE(S2C_AddTalent, 36)

#define C2S_ResetTalent_FIELDS(FIELD) FIELD(String, uid) FIELD(String, role)
MESSAGE(C2S_ResetTalent, 37)

#define S2C_ResetTalent_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, dgMessage)
MESSAGE(S2C_ResetTalent, 38)

#define C2S_ChangeTalentExperience_FIELDS(FIELD) FIELD(String, uid) FIELD(String, role) FIELD(int, diamond)
MESSAGE(C2S_ChangeTalentExperience, 41)

#define S2C_ChangeTalentExperience_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                       \
    FIELD(String, dgMessage)                     \
    FIELD(int, diamond)                          \
    FIELD(String, role)                          \
    FIELD(int, talentLevel)                      \
    FIELD(int, talentExperience)
MESSAGE(S2C_ChangeTalentExperience, 42)

#define C2S_UseSkin_FIELDS(FIELD) FIELD(String, uid) FIELD(String, role) FIELD(int, skin)
MESSAGE(C2S_UseSkin, 43)

#define S2C_UseSkin_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)        \
    FIELD(String, dgMessage)      \
    FIELD(String, role)           \
    FIELD(int, skin)
MESSAGE(S2C_UseSkin, 44)

#define C2S_UnlockSkin_FIELDS(FIELD) FIELD(String, uid) FIELD(String, role) FIELD(int, skin)
MESSAGE(C2S_UnlockSkin, 45)

#define S2C_UnlockSkin_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)           \
    FIELD(String, dgMessage)         \
    FIELD(String, role)              \
    FIELD(int, skin)                 \
    FIELD(MoneyData, moneyData)
MESSAGE(S2C_UnlockSkin, 46)

#define C2S_AddPropertyPoint_FIELDS(FIELD) FIELD(String, uid) FIELD(String, role) FIELD(int, strengthenId)
MESSAGE(C2S_AddPropertyPoint, 104)

#define S2C_AddPropertyPoint_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, role) FIELD(int, strengthenId)
MESSAGE(S2C_AddPropertyPoint, 105)

#define C2S_ResetPropertyPoint_FIELDS(FIELD) FIELD(String, uid) FIELD(String, role)
MESSAGE(C2S_ResetPropertyPoint, 106)

#define S2C_ResetPropertyPoint_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, role)
MESSAGE(S2C_ResetPropertyPoint, 107)

#define C2S_LevelUpNewTalent_FIELDS(FIELD) FIELD(String, uid) FIELD(String, role) FIELD(int, type)
MESSAGE(C2S_LevelUpNewTalent, 108)

#define S2C_LevelUpNewTalent_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, role) FIELD(int, type)
MESSAGE(S2C_LevelUpNewTalent, 109)

#define C2S_LearnNewTalent_FIELDS(FIELD) \
    FIELD(String, uid)                   \
    FIELD(String, role)                  \
    FIELD(int, talentPageId)             \
    FIELD(Ints, talentIdArray)
MESSAGE(C2S_LearnNewTalent, 110)

#define S2C_LearnNewTalent_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)               \
    FIELD(String, role)                  \
    FIELD(int, talentPageId)             \
    FIELD(Ints, talentIdArray)
MESSAGE(S2C_LearnNewTalent, 111)

#define C2S_WearTalenPage_FIELDS(FIELD) FIELD(String, uid) FIELD(String, role) FIELD(int, talentPageId)
MESSAGE(C2S_WearTalenPage, 112)

#define S2C_WearTalenPage_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, role) FIELD(int, talentPageId)
MESSAGE(S2C_WearTalenPage, 113)

#define C2S_ResetNewTalent_FIELDS(FIELD) FIELD(String, uid) FIELD(String, role) FIELD(int, talentPageId)
MESSAGE(C2S_ResetNewTalent, 114)

#define S2C_ResetNewTalent_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, role) FIELD(int, talentPageId)
MESSAGE(S2C_ResetNewTalent, 115)

}  // namespace vobrk
