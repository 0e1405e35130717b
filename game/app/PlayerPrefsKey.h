#pragma once

namespace vobrk {

// The settings kept on this device. A value's name is its key in the store, so neither
// names nor spelling can change. "user": kept for each account, with the user id behind it. "server": kept
// for each server, with its lasting key behind that.
enum class PlayerPrefsKey {
    LastJoinRoomName = 0,  // text
    RandomCreateUserId = 1,
    UserChooseHero = 2,         // text, user
    JoystickType = 3,           // int
    BGMVolume = 4,              // float
    EffectSoundVolume = 5,      // float
    LastSelectBigMapIndex = 6,  // int
    LastLoginUid = 7,           // text, server, in the encrypted store; also the last one of all
    ClientVisitorUid = 8,       // text, server
    TargetFrameRate = 9,
    ShowFPS = 10,  // int
    Announcement = 11,
    ServerAnnouncement = 12,    // int, user
    ResolutionLevel = 13,       // int
    StaticJoystickOffset = 14,  // float
    ClickBtnOffset = 15,        // float
    EffectNumLevel = 16,        // int
    MiniMapShowType = 17,       // int
    BtnArrayShowType = 18,      // int
    PassedRoom = 19,
    PassedBigMap = 20,
    IsAgreeMent = 21,
    PlayerEffectShow = 22,               // int
    selfEffectTransparency = 23,         // int
    othersEffectTransparency = 24,       // int
    PlayerAutoActiveCard = 25,           // int
    IsShake = 26,                        // int
    IsAppraise = 27,                     // int, user
    LastAppraiseTime = 28,               // text
    LastSpecialJoinRoomName = 29,        // text, user
    LastSpecialJoinServerRoomName = 30,  // text, user
    DeepDarkGameTime = 31,               // text, user
    DeepDarkGameLevel = 32,              // int, user
    EnterActivitySpecia = 33,
    IsLockWeapon = 34,          // bool, user
    GameCountForLog = 35,       // int, user
    EditorCardPackageLog = 36,  // int, user
    DDSRefreshTips = 37,
    DevazaScreenEffect = 38,          // int
    BuffAboveHeight = 39,             // int
    BuffAboveDisplay = 40,            // int
    LastCloseButtonClickTime = 41,    // text, user
    lastLoginShowFirstRechange = 42,  // text, user
    LoginTicket = 43,                 // text, user, server, in the encrypted store
    UnseenDraw = 44,                  // text, user
    RelicsPoolTips = 45,              // int
    FinishedLessons = 46,             // int, user
    Language = 47,                    // text
};

}  // namespace vobrk
