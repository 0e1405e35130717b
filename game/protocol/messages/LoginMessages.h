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
#define C2S_Login_FIELDS(FIELD) \
    FIELD(Secret, token)        \
    FIELD(String, uid)          \
    FIELD(String, nickname)     \
    FIELD(int, loginType)       \
    FIELD(String, cid)          \
    FIELD(int, isRegister)      \
    FIELD(String, email)        \
    FIELD(Secret, password)     \
    FIELD(int, deviceType)      \
    FIELD(String, device)       \
    FIELD(String, did)          \
    FIELD(int, reconnect)       \
    FIELD(Secret, sdktoken)     \
    FIELD(String, appid)
MESSAGE(C2S_Login, 3)

// The answer to every login and reconnection: the whole account.
#define S2C_Login_FIELDS(FIELD)                                    \
    FIELD(int16_t, rtCode)                                         \
    FIELD(String, dgMessage)                                       \
    FIELD(String, uid)                                             \
    FIELD(String, nickname)                                        \
    FIELD(Ints, role)                                              \
    FIELD(Strings, skin)                                           \
    FIELD(int, diamond)                                            \
    FIELD(bool, isFinishGuide)                                     \
    FIELD(int, loginType)                                          \
    FIELD(std::vector<S2C_RoleData>, roleData)                     \
    FIELD(int, newYearMoney)                                       \
    FIELD(std::vector<S2C_DailyTaskData>, dailyTaskData)           \
    FIELD(int, realType)                                           \
    FIELD(int, realTime)                                           \
    FIELD(std::vector<S2C_AchievementData>, achievementData)       \
    FIELD(int, certificateNum)                                     \
    FIELD(Ints, unopenPlayerLevelItem)                             \
    FIELD(Ints, unlockItem)                                        \
    FIELD(Ints, newUnlockItem)                                     \
    FIELD(std::vector<S2C_MailData>, mail)                         \
    FIELD(int, finishDailySignDay)                                 \
    FIELD(bool, isFinishDailySign)                                 \
    FIELD(Strings, passedCountConfig)                              \
    FIELD(int, createAccountTime)                                  \
    FIELD(S2C_AnnouncementData, announcementData)                  \
    FIELD(MoneyData, moneyData)                                    \
    FIELD(int, dollMachinePlayTime)                                \
    FIELD(String, weaponSerialize)                                 \
    FIELD(int, passGameTime)                                       \
    FIELD(Ints, passSpecialGameTypeTime)                           \
    FIELD(String, playerHead)                                      \
    FIELD(std::vector<CardPackageData>, cardPackageArray)          \
    FIELD(String, version)                                         \
    FIELD(bool, CheatWarning)                                      \
    FIELD(std::vector<MaterialData>, materialData)                 \
    FIELD(std::vector<NewCardData>, newCardDataArray)              \
    FIELD(std::vector<NewCardPageData>, NewCardPageDataArray)      \
    FIELD(std::vector<ProcessData>, processDataArray)              \
    FIELD(int, astrolabeLevel)                                     \
    FIELD(VitalityData, vitalityData)                              \
    FIELD(int, hunterLevel)                                        \
    FIELD(int, totalDailyTaskFinishNum)                            \
    FIELD(int, totalRandomCardNum)                                 \
    FIELD(bool, isEditorCardPackage)                               \
    FIELD(Secret, sdkToken)                                        \
    FIELD(std::vector<S2C_GiftPackData>, giftpackArray)            \
    FIELD(Strings, potionSerialize)                                \
    FIELD(int, numberOfPeriods)                                    \
    FIELD(bool, isProloguesuccess)                                 \
    FIELD(Ints, taskIds)                                           \
    FIELD(int, noticeId)                                           \
    FIELD(String, curOutEffect)                                    \
    FIELD(Strings, curShipEffect)                                  \
    FIELD(Strings, outEffectArray)                                 \
    FIELD(Strings, shipEffectArray)                                \
    FIELD(String, appID)                                           \
    FIELD(S2C_WartokenView, wartoken)                              \
    FIELD(S2C_MonthCardView, monthcard)                            \
    FIELD(S2C_TransferRewardView, transferReward)                  \
    FIELD(int, deviceType)                                         \
    FIELD(Strings, loginPosterID)                                  \
    FIELD(std::vector<S2C_GiftRefreshView>, giftpackRefreshArray)  \
    FIELD(String, playerHeadFrame)                                 \
    FIELD(S2C_HeadInfoRefreshView, headInfo)                       \
    FIELD(S2C_TwentyEightDaysSignRefreshView, twentyEightDaysSign) \
    FIELD(S2C_InviteRefreshView, inviteViewInfo)                   \
    FIELD(int, darkNumberOfPeriods)                                \
    FIELD(S2C_FireBookRefreshView, fireBookInfo)                   \
    FIELD(std::vector<S2C_LimitedInfoData>, limitedInfoData)       \
    FIELD(std::vector<S2C_PetData>, petdata)                       \
    FIELD(S2C_AbyssBoxInfoData, abyssBoxinfoData)                  \
    FIELD(int, rechargeNum)                                        \
    FIELD(S2C_FirstRechargeInfoData, firstRechargeInfoData)        \
    FIELD(int64_t, curLoginTime)                                   \
    FIELD(S2C_MemoirsInfoData, memoirsInfoData)                    \
    FIELD(std::vector<RePlacedConfigData>, rePlacedConfigArray)    \
    FIELD(S2C_BuyGiftInfo, buyGiftInfoData)                        \
    FIELD(int, worldBOSSHP)                                        \
    FIELD(S2C_AnniversaryInfoData, anniversaryInfoData)            \
    FIELD(std::vector<S2C_ShortcutUseData>, shortcutUseDataArray)  \
    FIELD(S2C_OpenWeeklyActivityView, weeklyActivityData)          \
    FIELD(int, idbNumberOfPeriods)                                 \
    FIELD(S2C_MagicBoxManualView, magicBoxManualData)              \
    FIELD(String, curTrailEffect)                                  \
    FIELD(Strings, trailEffectArray)                               \
    FIELD(Strings, playerEmoji)                                    \
    FIELD(int, lobbyUISettingType)                                 \
    FIELD(Ints, isGetSharedRewardArray)                            \
    FIELD(std::vector<S2C_RelicsData>, relicData)                  \
    FIELD(S2C_RelicsCondition, relicCondition)                     \
    FIELD(String, playerTitle)                                     \
    FIELD(S2C_SeasonAdventureInfo, seasonAdventureData)
MESSAGE(S2C_Login, 4)

}  // namespace vobrk
