#pragma once
#include "game/protocol/Message.h"

// Friends, chat, and binding the account to an address.
namespace vobrk {

MESSAGE(C2S_FriendAdd, 15, { String proposerId, proposerName, targetName; });

MESSAGE(S2C_FriendAdd, 16, {
    int16_t rtCode;
    String dgMessage;
});

MESSAGE(S2C_FriendAddTarget, 17, {
    int16_t rtCode;
    String dgMessage, proposerId, proposerName;
});

MESSAGE(C2S_FriendConfirm, 18, {
    bool result;
    String proposerId, proposerName;
    String targetId;  // who had asked
    String targetName;
});

MESSAGE(S2C_FriendConfirm, 19, {
    int16_t rtCode;
    String dgMessage;
});

MESSAGE(S2C_FriendConfirmTarget, 20, {
    int16_t rtCode;
    String dgMessage;
    bool result;
    String proposerId, proposerName;
});

// Binds the account to a second way of logging in. To be sent encrypted.
MESSAGE(C2S_Assoc, 22, {
    int assocType;  // 1 e-mail, else another service
    String uid, email;
    Secret password;
    String cid;  // the account's id at that service
});

MESSAGE(S2C_Assoc, 23, {
    int16_t rtCode;
    String dgMessage;
});

MESSAGE(C2S_Chat, 32, {
    int id;          // the speaker's number in the room
    int type;        // 0 a text, 1 an emoji
    String content;  // the text, or a key of PlayerEmojiConfig
});

MESSAGE(C2S_DeleteFriend, 230, {
    String uid;
    String friend_;  // an account
});

MESSAGE(S2C_DeleteFriend, 231, {
    int16_t rtCode;
    String dgMessage;
});

}  // namespace vobrk
