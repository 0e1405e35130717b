#pragma once
#include "game/protocol/Message.h"

// What a run asks of the server while it lasts.
namespace vobrk {

#define C2S_Revive_FIELDS(FIELD) \
    FIELD(String, uid)           \
    FIELD(int, gameType)         \
    FIELD(int, reviveTime)       \
    FIELD(String, id)
MESSAGE(C2S_Revive, 31)

#define C2S_PlayerWeaponSerialize_FIELDS(FIELD) FIELD(String, uid) FIELD(String, weaponSerialize)
MESSAGE(C2S_PlayerWeaponSerialize, 77)

#define C2S_PlaySceneState_FIELDS(FIELD) FIELD(String, uid) FIELD(int, type)
MESSAGE(C2S_PlaySceneState, 80)

#define C2S_PlayerPotionSerialize_FIELDS(FIELD) FIELD(String, uid) FIELD(String, PotionSerialize)
MESSAGE(C2S_PlayerPotionSerialize, 184)

#define C2S_EnterAffixation_FIELDS(FIELD) FIELD(String, uid) FIELD(String, affixationId) FIELD(String, id)
MESSAGE(C2S_EnterAffixation, 199)

#define S2C_EnterAffixation_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, affixationId)
MESSAGE(S2C_EnterAffixation, 200)

}  // namespace vobrk
