#pragma once
#include <array>
#include <deque>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "game/account/ActivityTimeManager.h"
#include "game/account/Balance.h"
#include "game/account/PlayerNewCardPackageData.h"
#include "game/account/StrengthDataManager.h"
#include "game/config/UnlockItem.h"
#include "game/config/tables/Tasks.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/records/MyPetData.h"
#include "game/protocol/records/MyRoleData.h"

namespace vobrk {

// What the client knows of the logged-in account. A login replaces all of it; what other messages
// tell is written here by their handlers.
struct AccountData {
    using Ints = BaseProtocol::Ints;
    using Strings = BaseProtocol::Strings;

    // The login.
    std::string appid_Id;     // a key of ChannelIDConfig
    bool isTapAppid = false;  // the channel is of type "TapTap"
    bool isFinishGuide = false;
    int loginType = 0;
    int realType = 0;        // identity: 0 is not verified
    double realEndTime = 0;  // when today's play time runs out, on World's unscaled clock
    int createAccountTime = 0, registerDeviceType = 0;
    int64_t curLoginTime = 0;  // Unix time, the server's
    std::vector<int> version;  // of the server: {1, 0, 3}
    S2C_AnnouncementData announcementData;
    enum class UIShowType { OnlyUI, Lobby } uiShowType = UIShowType::OnlyUI;  // panels alone, or the town

    // Who it is.
    std::string Nickname;
    std::string playerHead, playerHeadFrame, playerTitle;
    Strings playerEmoji;
    Strings playerHeadArray, playerHeadFrameArray, playerEmojiArray, playerTitleArray;  // owned
    std::string CurOutEffect, CurTrailEffect;
    Strings CurShipEffect;
    Strings OutEffectArray, ShipEffectArray, TrailEffectArray;  // owned
    std::vector<S2C_LimitedInfoData> limitedInfo;

    // What it has.
    Balance diamond{MoneyType::Diamond}, newYearMoney{MoneyType::NewYearMoney}, starNum{MoneyType::Star},
        dollMachineCoinNum{MoneyType::DollMachineCoin}, crystal{MoneyType::Crystal};
    std::map<int, int> materialDic;  // by id
    StrengthDataManager strengthDataManager;
    std::vector<MyRoleData> roleDataArray;
    std::vector<MyPetData> petDataArray;
    std::map<std::string, S2C_RelicsData, std::less<>> relicsDataDic;
    std::map<int, int> relicConditionDic;  // how far each condition is met
    PlayerNewCardPackageData newCardPackageData;
    std::vector<CardPackageData> packageDataList;
    std::string weaponSerialize;                                          // as S2C_Login has it
    std::vector<std::string> forgingBottleList, forgingBottlePickUpList;  // owned, and taken along
    std::array<std::optional<S2C_ShortcutUseData>, 10> shortcutUseDataArrays;

    // How far it has come.
    int hunterLevel = 0, certificateNum = 0, astrolabeLevel = 0;
    std::set<UnlockItem> unlockItemSet;
    Ints newUnlockItem;                      // still to be announced
    std::set<int> unopenPlayerLevelItemSet;  // rewards of hunter levels not yet taken
    std::set<std::string, std::less<>> passCountConfigSet;
    std::map<int, int> processDataDic;  // the level reached in each game type
    bool isProloguesuccess = false, isEditorCardPackage = false;
    int totalDailyTaskFinishNum = 0, totalRandomCardNum = 0, dollMachiinePlayTime = 0, passGameTime = 0;
    Ints passSpecialGameTypeTime;
    int numOfPeriods = 0, darkNumOfPeriods = 0, idbNumOfPeriods = 0;  // of the towers and the two-camp battle

    // Achievements; group g holds the ids from g × 10000 on.
    std::map<int, S2C_AchievementData> achievementDataDic;
    std::map<int, int> achievementDataFinishDic;   // finished ones in each group
    std::vector<int> achievementDataRedImageList;  // unopened treasures of groups 1, 2, …
    const AchievementConfig::Row* curWearAchievementRow = nullptr;

    // Tasks, gifts and events.
    std::vector<S2C_MailData> mailDataList;  // the newest first
    std::deque<std::string> speakerQueue;    // broadcasts that wait to be shown
    Ints TaskIds;
    std::vector<S2C_DailyTaskData> dailyTaskDataArray;
    int finishDailySign = 0;
    bool isFinishDailySign = false;
    S2C_TwentyEightDaysSignRefreshView twentyEightDaysSignInfo;
    std::vector<S2C_GiftPackData> giftPackArray;
    std::vector<S2C_GiftRefreshView> giftPackRefreshViewArray;
    Strings loginPosterArray;
    S2C_TransferRewardView transferData;
    S2C_WartokenView warTokenData;
    S2C_MonthCardView monthCardInfo;
    S2C_FirstRechargeInfoData firstRechargeInfo;
    int firstRechargeDay = 0;
    bool isGetFirtRecharge = false;  // nothing of it waits to be taken
    S2C_AbyssBoxInfoData abyssalBoxInfoData;
    S2C_MemoirsInfoData memoirsInfoData;
    S2C_BuyGiftInfo buyGiftInfo;
    S2C_AnniversaryInfoData anniversaryInfoData;
    S2C_InviteRefreshView inviteViewInfo;
    S2C_FireBookRefreshView fireBookInfo;
    std::array<bool, 7> FireBookTaskRed{};  // by day: a finished task waits
    S2C_OpenWeeklyActivityView weeklyActivityData;
    S2C_MagicBoxManualView magicBoxManualData;
    Ints isGetSharedRewardArray;
    int WordBossHp = 0;
    S2C_SeasonAdventureInfo seasonAdventureData;
    bool isHaveTeam = false;  // in a season
};

}  // namespace vobrk
