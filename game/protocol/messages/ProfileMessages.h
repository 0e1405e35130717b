#pragma once
#include "game/protocol/Message.h"

// What others see of a player: name, head, title, emoji, profile card.
namespace vobrk {

MESSAGE(C2S_ChangePlayerHead, 81, { String uid, newHead; });

MESSAGE(S2C_ChangePlayerHead, 82, {
    int16_t rtCode;
    String newHead;
});

MESSAGE(C2S_ChangeName, 239, { String uid, nickname; });

MESSAGE(S2C_ChangeName, 240, {
    int16_t rtCode;
    String dgMessage, nickname;
});

MESSAGE(C2S_HeadInfoRefreshView, 241, { String uid; });

MESSAGE(S2C_HeadInfoRefreshView, 242, {
    int16_t rtCode;
    Strings playerHeadArray, playerHeadFrameArray, playerEmojiArray, playerTitleArray;
});

MESSAGE(C2S_ChangePlayerHeadFrame, 243, { String uid, newHeadFrame; });

MESSAGE(S2C_ChangePlayerHeadFrame, 244, {
    int16_t rtCode;
    String newHeadFrame;
});

MESSAGE(C2S_ChangePlayerEmoji, 333, {
    String uid;
    int newEmojiIndex;  // the slot
    String newEmoji;
});

MESSAGE(S2C_ChangePlayerEmoji, 334, {
    int16_t rtCode;
    int newEmojiIndex;
    Strings newEmoji;  // all slots
});

MESSAGE(C2S_ChangeLobbyUISetting, 335, {
    String uid;
    int curType;  // before the change
});

MESSAGE(S2C_ChangeLobbyUISetting, 336, {
    int16_t rtCode;
    int type;  // after it
});

MESSAGE(C2S_CheckCharacterInfo, 409, {
    String uid;  // whose card is wanted
    String uidOther, nicknameOther;
});

MESSAGE(S2C_CheckCharacterInfo, 410, {
    int16_t rtCode;
    String roomNickName, characterName, uid, characterHeadFrame;
    int characterHunterLevel;
    String characterHead;
    int characterRelicsSetStar;  // negative: no set
    String characterRelicsSetID, characterPetID;
    String characterSkin;  // the skin's number
    String characterTrailEffect;
    int characterRelicsScore, characterCardLevel, characterRelicsSetNum, characterRelicsSet3StarsNum,
        characterRelicsSetAwakeNum, characterTrailEffectNum, characterSkinNum, characterPlayerEffectNum,
        characterPetSigilNum;
    String characterTitle;
});

MESSAGE(C2S_ChangePlayerTitle, 411, { String uid, newTitle; });

MESSAGE(S2C_ChangePlayerTitle, 412, {
    int16_t rtCode;
    String newTitle;
});

}  // namespace vobrk
