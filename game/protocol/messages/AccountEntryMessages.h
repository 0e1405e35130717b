#pragma once
#include "game/protocol/Message.h"

// On the way into the game: the last room, the name, the identity check, announcements.
namespace vobrk {

// Is the player still in the room it joined last?
MESSAGE(C2S_CheckUser, 5, { String uid, gameId; });

MESSAGE(S2C_CheckUser, 6, {
    int16_t rtCode;
    String dgMessage;
    bool isIn;
});

MESSAGE(C2S_SubmitName, 7, { String uid, nickname; });

MESSAGE(S2C_SubmitName, 8, {
    int16_t rtCode;
    String dgMessage, nickname;
});

MESSAGE(C2S_FinishGuide, 24, { String uid; });

// To be sent encrypted.
MESSAGE(C2S_VarifyIdCard, 51, {
    String uid;
    Secret id;  // number of the identity card
    Secret name;
});

MESSAGE(S2C_VarifyIdCard, 52, {
    int16_t rtCode;
    String dgMessage;
    int realType;  // as in S2C_Login
    int realTime;  // as in S2C_Login
});

MESSAGE(S2C_AnnouncementData, 71, {
    int index;        // 0: none, unless always shown
    bool isCanClose;  // then it is shown once
    bool isAlwaysShow;
    String content;
});

MESSAGE(S2C_ServerSpeaker, 72, {
    String content;
    int time;  // how often it is shown
});

MESSAGE(C2S_PrologueSuccess, 186, {
    String uid;
    bool isProloguesuccess;
    int materialId, num;
});

MESSAGE(C2S_SubmitInviteCode, 257, {
    String uid, inviteCode;
    int isCheck;  // 1: only asks whether the code can be used
});

MESSAGE(S2C_SubmitInviteCode, 258, {
    int16_t rtCode;
    String dgMessage;
    String inviteCode;  // empty: it can't be used
});

}  // namespace vobrk
