#include "game/panels/hub/HubEntries.h"

#include <set>

#include "game/account/UnlockedItems.h"
#include "game/account/UserDataManager.h"
#include "game/config/Exchanges.h"
#include "game/config/FirstRanks.h"
#include "game/config/HubPages.h"
#include "game/config/tables/Activities.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Tasks.h"
#include "game/config/tables/WeeklyGames.h"
#include "game/panels/hub/Community.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

bool HasRank() { return User().hunterLevel > 0; }

// The channel that distributes the game decides which communities players can visit.
const std::string* Channel() {
    const auto* row = ChannelIDConfig::Instance->TryGet(User().appid_Id);
    return row ? &row->TypeName : nullptr;
}
bool HasCommunity() {
    static const std::set<std::string> without{"DouYin", "BiliBili", "Jiuyou", "yyb", "4399", "LD"};
    return Channel() && !without.contains(*Channel());
}
bool HasPost(const char* setting) { return HasCommunity() && !CommunityAddress(setting).empty(); }
bool CanFollow() {
    static const std::set<std::string> with{"BiliBili", "TapTap", "KuaiShou", "DouYin", "Haoyou"};
    if (!BaseSettingConfig::Instance->ContainsKey("FollowViewInfo")) return false;
    return !Channel() || Channel()->empty() || with.contains(*Channel());
}

// An account that moved here from another server brings boxes and cards, and perhaps skins.
bool HasTransfer() {
    return User().transferData.transferPlayer == 1 || User().transferData.transferPlayer == 2;
}
bool HasTransferOfSkins() { return User().transferData.transferPlayer == 2; }

bool HasFlipCards() {
    return User().activityFlipCardInfo.season >= 1 && IsUnlocked(UnlockItem::EnergyTreasureBox);
}

// Whether this page is the current event with a mode of its own.
bool IsEventNow(int page) {
    const auto* event = BaseSettingConfig::Instance->TryGet("ActiveActivityIsOpen");
    return event && event->Value1 != 0 && !event->Value3.empty() && event->Value3[0] == page;
}

std::vector<int> MoneyOfLottery() {
    const auto* lottery = BaseSettingConfig::Instance->TryGet("AnniversaryLotteryNum");
    return lottery && !lottery->Value3.empty() ? std::vector{4, lottery->Value3[0], Exchanges::candy}
                                               : std::vector<int>();
}
std::vector<int> MoneyOfFlipCards() {
    const auto* season = TurnActivityConfig::Instance->TryGet(User().activityFlipCardInfo.season);
    return season ? season->ActivityMaterial : std::vector<int>();
}

const HubPage pages[] = {
    {"^^ActivityInfoNotification.prefab"},
    {"^^SevenLoginSubPanel.prefab", "HuntingActivity_SevenLoginDay", "",
     [] { return User().finishDailySign < 7; }},
    {"^^twentyEightDaysSignView.prefab", "HuntingActivity_TwentyEightDaysSign"},
    {"^^InviteView.prefab", "HuntingActivity_Invite", "InviteNotification"},
    {"^^FireBookView.prefab", "HuntingActivity_NewSevenDay", "",
     [] { return User().fireBookInfo.remainTime >= 1 && HasRank(); }},
    {},
    {"^^DemonHuntingBountyView.prefab", "HuntingActivity_DailyTask"},
    {"^^BoxRewardView.prefab", "", "", &HasTransfer},
    {"^^SkinExchangeView.prefab", "", "", &HasTransferOfSkins},
    {"^^CardExchangeView.prefab", "", "", &HasTransfer},
    {"^^AnniversaryCelebrationSubPanel.prefab", "HuntingActivity_DreamDrama",
     "NewYearFirecrackersActivity_Introduce",
     [] { return IsEventNow(HubPages::DreamDrama) && IsUnlocked(UnlockItem::PhantomTheaterMap); }},
    {"^^AnniversaryLotteryNotification.prefab", "", "AnniversaryPoolRule", {}, &MoneyOfLottery},
    {"^^AnniversarySignNotification.prefab", "HuntingActivity_AnniversarySign"},
    {"^^AnniversaryMemoirsNotification.prefab"},
    {"^^ActiveExchangeSubPanel.prefab", "", "ExchangePlanRule",
     [] { return User().activityTime.ExchangeRemainingTime() > 0; },
     [] {
         return std::vector{0, 4, 2096};
     }},
    {"^^TabRewardView.prefab", "", "", [] { return HasPost("TapTapSignUrl"); }},
    {"^^FollowRewardView.prefab", "", "FollowRewardRule", &CanFollow},
    {"^^GuidelineCollectionView.prefab", "", "GuidelineCollectionRule",
     [] { return HasPost("GuidesPostUrl"); }},
    {"^^SecondCreationSolicitationView.prefab", "", "SecondCreationRule",
     [] { return HasPost("FanArtPostUrl"); }},
    {"^^PackageCodeCollectionView.prefab", "", "", [] { return HasPost("CodesPostUrl"); }},
    {"^^CreateTogetherSkinView.prefab"},
    {"^^NewWeeklyActivityNotification.prefab", "HuntingActivity_WeeklyActivity", "WeeklyActivityNotification",
     [] { return User().weeklyActivityData.weeklyActivityID != -1; }},
    {"^^MagicBoxManualNotification.prefab", "HuntingActivity_MagicBoxManual", "", &HasRank},
    {"^^BenefitExchangeSubPanel.prefab", "", "", [] { return HasCommunity() && HasRank(); }},
    {"^^FundGiftNotification.prefab", "HuntingActivity_EchoDreamFundGift", "",
     [] { return IsUnlocked(UnlockItem::EchoDream); }},
    {"^^CreateTogetherWeaponView.prefab"},
    {"^^EnergyTreasureBoxView.prefab", "HuntingActivity_PerDayEnergyBox"},
    {"^^EnergyTreasureBoxView.prefab", "HuntingActivity_PerWeekEnergyBox"},
    {"^^ActivityFlipCard.prefab", "HuntingActivity_ActivityFlipCard", "ActivityFlipCard", &HasFlipCards,
     &MoneyOfFlipCards},
    {"^^SZBattleActivityPanel.prefab", "HuntingActivity_ActivityGamePlay", "FengShenBattle_Introduce",
     [] { return IsEventNow(HubPages::Camps); }},
};

HubEntry ExchangeEntry(const TaskConfigRow& row) {
    return {HubPages::Exchange, row.Translate(row.ActivityName_TxLocalize), row.ID};
}

}  // namespace

const HubPage& HubPage::Of(int number) {
    static const HubPage none;
    if (number == HubPages::Shop) return pages[HubPages::Exchange];
    return number >= 0 && number < std::ssize(pages) ? pages[number] : none;
}

std::vector<HubEntry> HubEntry::In(int tab) {
    std::vector<HubEntry> entries;
    if (tab == Activities) {
        for (int id : User().TaskIds) {
            const auto* row = TaskConfig::Instance->TryGet(id);
            if (row && row->CheckType == 1) entries.push_back(ExchangeEntry(*row));
        }
    }
    const auto* row = HuntingActivitySortConfig::Instance->GetAt(tab);
    const auto* ofWeek = WeeklyActivityConfig::Instance->TryGet(User().weeklyActivityData.weeklyActivityID);
    for (size_t i = 0; row && i < row->ViewIndex.size(); i++) {
        const int page = row->ViewIndex[i];
        std::string name = i < row->Name_TxLocalize.size() ? row->Translate(row->Name_TxLocalize[i]) : "";
        if (page == HubPages::WeeklyGames && ofWeek) name = ofWeek->Translate(ofWeek->Name_TxLocalize);
        entries.push_back({page, std::move(name), page == HubPages::Shop ? page : 0});
    }
    return entries;
}

bool HubEntry::IsOpen() const {
    const HubPage& to = HubPage::Of(page);
    if (!to.Exists() || (to.isOpen && !to.isOpen())) return false;
    if (exchange == HubPages::Shop)  // the shop has an entry of its own
        return page == HubPages::Shop && TaskConfig::Instance->ContainsKey(exchange);
    return exchange != Exchanges::ofHighRanks || User().hunterLevel >= FirstRanks::season;
}

std::string HubEntry::Rule() const {
    const auto* row = TaskConfig::Instance->TryGet(exchange);
    return row ? row->CommonRuleId : HubPage::Of(page).rule;
}

std::vector<int> HubEntry::Money() const {
    if (const auto* row = TaskConfig::Instance->TryGet(exchange)) return row->MoneyType;
    const HubPage& to = HubPage::Of(page);
    return to.money ? to.money() : std::vector<int>();
}

}  // namespace vobrk
