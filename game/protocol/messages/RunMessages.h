#pragma once
#include "game/protocol/Message.h"

// What a run asks of the server while it lasts.
namespace vobrk {

MESSAGE(C2S_Revive, 31, {
    String uid;
    int gameType;    // a key of ReviveConfig
    int reviveTime;  // how many came before
    String id;       // under which it is confirmed
});

MESSAGE(C2S_PlayerWeaponSerialize, 77, {
    String uid;
    String weaponSerialize;  // "{0}${1}": the weapon in hand, the others with % between them; each is
                             // WeaponName^skin, and 1^ the character's own
});

MESSAGE(C2S_PlaySceneState, 80, {
    String uid;
    int type;  // 1: alone in a run
});

MESSAGE(C2S_PlayerPotionSerialize, 184, {
    String uid;
    String PotionSerialize;  // a key of ForgingConfig
});

// Pays for entering a mode.
MESSAGE(C2S_EnterAffixation, 199, {
    String uid;
    String affixationId;  // a key of AffixationConfig
    String id;            // under which it is confirmed
});

MESSAGE(S2C_EnterAffixation, 200, {
    int16_t rtCode;
    String affixationId;
});

}  // namespace vobrk
