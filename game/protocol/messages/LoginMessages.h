#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/protocol/messages/AnniversaryMessages.h"
#include "game/protocol/messages/BalanceMessages.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/protocol/messages/CardMessages.h"
#include "game/protocol/messages/InvitationMessages.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/MailMessages.h"
#include "game/protocol/messages/OrderMessages.h"
#include "game/protocol/messages/PetMessages.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "game/protocol/messages/RechargeMessages.h"
#include "game/protocol/messages/RelicMessages.h"
#include "game/protocol/messages/RoleMessages.h"
#include "game/protocol/messages/SeasonMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/protocol/messages/SignMessages.h"
#include "game/protocol/messages/TaskMessages.h"
#include "game/protocol/messages/TransferMessages.h"
#include "game/protocol/messages/VitalityMessages.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"

// Logging in: the account as the server knows it.
namespace vobrk {

// Never sent: a login goes through AuthenticationValues, whose keys are these names.
MESSAGE(C2S_Login, 3, {
    Secret token;
    String uid, nickname;
    int loginType;   // 0 guest, 1 e-mail, 6 channel, -1 an account that has logged in before
    String cid;      // the account's id at its channel
    int isRegister;  // 1: a new account for this e-mail
    String email;
    Secret password;
    int deviceType;  // 0 iPhone, 1 Android, 2 another one
    String device;
    String did;     // the device's own id
    int reconnect;  // 1 once the player has been in the game
    Secret sdktoken;
    String appid;  // app id and board id, a key of ChannelIDConfig
});

// The answer to every login and reconnection: the whole account.
MESSAGE(S2C_Login, 4, {
    int16_t rtCode;  // 2002: has no name yet; 4019: plays already; 4038: has played enough for today
    String dgMessage, uid, nickname;
    Ints role;
    Strings skin;
    int diamond;  // moneyData is newer
    bool isFinishGuide;
    int loginType;
    std::vector<S2C_RoleData> roleData;
    int newYearMoney;  // moneyData is newer
    std::vector<S2C_DailyTaskData> dailyTaskData;
    int realType;  // identity: 0 unknown, 2 no limit, else a daily limit
    int realTime;  // seconds left to play today
    std::vector<S2C_AchievementData> achievementData;
    int certificateNum;
    Ints unopenPlayerLevelItem;  // rewards of hunter levels not yet taken
    Ints unlockItem;
    Ints newUnlockItem;  // features that the lobby has yet to announce
    std::vector<S2C_MailData> mail;
    int finishDailySignDay;
    bool isFinishDailySign;
    Strings passedCountConfig;  // runs that have been won, keys of CountConfig
    int createAccountTime;      // Unix time
    S2C_AnnouncementData announcementData;
    MoneyData moneyData;
    int dollMachinePlayTime;
    String weaponSerialize;  // as C2S_PlayerWeaponSerialize sent it
    int passGameTime;
    Ints passSpecialGameTypeTime;  // finished runs: long maps, towers
    String playerHead;             // empty: "10000"
    std::vector<CardPackageData> cardPackageArray;
    String version;  // the server's
    bool CheatWarning;
    std::vector<MaterialData> materialData;
    std::vector<NewCardData> newCardDataArray;
    std::vector<NewCardPageData> NewCardPageDataArray;
    std::vector<ProcessData> processDataArray;
    int astrolabeLevel;
    VitalityData vitalityData;
    int hunterLevel, totalDailyTaskFinishNum, totalRandomCardNum;
    bool isEditorCardPackage;
    Secret sdkToken;  // for the channel; without it the player doesn't enter
    std::vector<S2C_GiftPackData> giftpackArray;
    Strings potionSerialize;
    int numberOfPeriods;  // of the tower, a key of NewTowerConfig
    bool isProloguesuccess;
    Ints taskIds;  // open activities, keys of TaskConfig
    int noticeId;
    String curOutEffect;
    Strings curShipEffect, outEffectArray, shipEffectArray;
    String appID;  // a key of ChannelIDConfig
    S2C_WartokenView wartoken;
    S2C_MonthCardView monthcard;
    S2C_TransferRewardView transferReward;
    int deviceType;  // on which the account was made
    Strings loginPosterID;
    std::vector<S2C_GiftRefreshView> giftpackRefreshArray;
    String playerHeadFrame;  // empty: "12000"
    S2C_HeadInfoRefreshView headInfo;
    S2C_TwentyEightDaysSignRefreshView twentyEightDaysSign;
    S2C_InviteRefreshView inviteViewInfo;
    int darkNumberOfPeriods;  // of the deep-dark tower, a key of NewDeepDarkConfig
    S2C_FireBookRefreshView fireBookInfo;
    std::vector<S2C_LimitedInfoData> limitedInfoData;
    std::vector<S2C_PetData> petdata;
    S2C_AbyssBoxInfoData abyssBoxinfoData;
    int rechargeNum;
    S2C_FirstRechargeInfoData firstRechargeInfoData;
    int64_t curLoginTime;  // Unix time
    S2C_MemoirsInfoData memoirsInfoData;
    std::vector<RePlacedConfigData> rePlacedConfigArray;
    S2C_BuyGiftInfo buyGiftInfoData;
    int worldBOSSHP;
    S2C_AnniversaryInfoData anniversaryInfoData;
    std::vector<S2C_ShortcutUseData> shortcutUseDataArray;
    S2C_OpenWeeklyActivityView weeklyActivityData;
    int idbNumberOfPeriods;  // a key of NewIDBConfig
    S2C_MagicBoxManualView magicBoxManualData;
    String curTrailEffect;
    Strings trailEffectArray, playerEmoji;
    int lobbyUISettingType;       // 1: the town, else only its panels
    Ints isGetSharedRewardArray;  // 1: taken; for sharing runs, dream dramas
    std::vector<S2C_RelicsData> relicData;
    S2C_RelicsCondition relicCondition;
    String playerTitle;  // empty: "10000"
    S2C_SeasonAdventureInfo seasonAdventureData;
});

}  // namespace vobrk
