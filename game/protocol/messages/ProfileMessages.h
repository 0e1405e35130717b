#pragma once
#include "game/protocol/Message.h"

// What others see of a player: name, head, title, emoji, profile card.
namespace vobrk {

#define C2S_ChangePlayerHead_FIELDS(FIELD) FIELD(String, uid) FIELD(String, newHead)
MESSAGE(C2S_ChangePlayerHead, 81)

#define S2C_ChangePlayerHead_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, newHead)
MESSAGE(S2C_ChangePlayerHead, 82)

#define C2S_ChangeName_FIELDS(FIELD) FIELD(String, uid) FIELD(String, nickname)
MESSAGE(C2S_ChangeName, 239)

#define S2C_ChangeName_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, dgMessage) FIELD(String, nickname)
MESSAGE(S2C_ChangeName, 240)

#define C2S_HeadInfoRefreshView_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_HeadInfoRefreshView, 241)

#define S2C_HeadInfoRefreshView_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                    \
    FIELD(Strings, playerHeadArray)           \
    FIELD(Strings, playerHeadFrameArray)      \
    FIELD(Strings, playerEmojiArray)          \
    FIELD(Strings, playerTitleArray)
MESSAGE(S2C_HeadInfoRefreshView, 242)

#define C2S_ChangePlayerHeadFrame_FIELDS(FIELD) FIELD(String, uid) FIELD(String, newHeadFrame)
MESSAGE(C2S_ChangePlayerHeadFrame, 243)

#define S2C_ChangePlayerHeadFrame_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, newHeadFrame)
MESSAGE(S2C_ChangePlayerHeadFrame, 244)

#define C2S_ChangePlayerEmoji_FIELDS(FIELD) \
    FIELD(String, uid)                      \
    FIELD(int, newEmojiIndex)               \
    FIELD(String, newEmoji)
MESSAGE(C2S_ChangePlayerEmoji, 333)

#define S2C_ChangePlayerEmoji_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                  \
    FIELD(int, newEmojiIndex)               \
    FIELD(Strings, newEmoji)
MESSAGE(S2C_ChangePlayerEmoji, 334)

#define C2S_ChangeLobbyUISetting_FIELDS(FIELD) FIELD(String, uid) FIELD(int, curType)
MESSAGE(C2S_ChangeLobbyUISetting, 335)

#define S2C_ChangeLobbyUISetting_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(int, type)
MESSAGE(S2C_ChangeLobbyUISetting, 336)

#define C2S_CheckCharacterInfo_FIELDS(FIELD) \
    FIELD(String, uid)                       \
    FIELD(String, uidOther)                  \
    FIELD(String, nicknameOther)
MESSAGE(C2S_CheckCharacterInfo, 409)

#define S2C_CheckCharacterInfo_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                   \
    FIELD(String, roomNickName)              \
    FIELD(String, characterName)             \
    FIELD(String, uid)                       \
    FIELD(String, characterHeadFrame)        \
    FIELD(int, characterHunterLevel)         \
    FIELD(String, characterHead)             \
    FIELD(int, characterRelicsSetStar)       \
    FIELD(String, characterRelicsSetID)      \
    FIELD(String, characterPetID)            \
    FIELD(String, characterSkin)             \
    FIELD(String, characterTrailEffect)      \
    FIELD(int, characterRelicsScore)         \
    FIELD(int, characterCardLevel)           \
    FIELD(int, characterRelicsSetNum)        \
    FIELD(int, characterRelicsSet3StarsNum)  \
    FIELD(int, characterRelicsSetAwakeNum)   \
    FIELD(int, characterTrailEffectNum)      \
    FIELD(int, characterSkinNum)             \
    FIELD(int, characterPlayerEffectNum)     \
    FIELD(int, characterPetSigilNum)         \
    FIELD(String, characterTitle)
MESSAGE(S2C_CheckCharacterInfo, 410)

#define C2S_ChangePlayerTitle_FIELDS(FIELD) FIELD(String, uid) FIELD(String, newTitle)
MESSAGE(C2S_ChangePlayerTitle, 411)

#define S2C_ChangePlayerTitle_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, newTitle)
MESSAGE(S2C_ChangePlayerTitle, 412)

}  // namespace vobrk
