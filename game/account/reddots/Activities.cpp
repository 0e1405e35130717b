// Marks of the activities, and of what returning players get.
#include "game/config/tables/Activities.h"
#include "game/account/reddots/Waiting.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/PlayerReturn.h"
#include "game/config/tables/Settings.h"

namespace vobrk {

namespace {

using namespace Waiting;

bool HasNewPlayerCard() {
    const S2C_NewPlayerRevel& revel = User().newPlayerRevelData;
    return User().activityTime.CurrentUnixTime() < revel.endTime && HasReady(revel.cardStatus);
}

bool HasFreeSideBattle() {
    const auto* row = AffixationConfig::Instance->TryGet("SZBattle");
    return row && row->FreeEnterNum != -1 && User().GoToSZBattleNum() >= 1;
}

bool HasFireBookTask() {
    const auto& days = User().FireBookTaskRed;
    const int today = std::clamp(User().fireBookInfo.curDay, 0, static_cast<int>(days.size()));
    return User().fireBookInfo.remainTime >= 1 &&
           std::find(days.begin(), days.begin() + today, true) != days.begin() + today;
}

// The dearer track goes on where the others end.
bool HasManualReward() {
    constexpr int gold = 1, diamond = 2;
    const S2C_MagicBoxManualView& manual = User().magicBoxManualData;
    const int common = static_cast<int>(manual.manualItem.size());
    const bool isBought = manual.manualBuyType == gold || manual.manualBuyType == diamond;
    return HasUntaken(manual.manualItem, 0, manual.manualLevel) ||
           (isBought && HasUntaken(manual.manualSpecialItem, 0, std::min(common, manual.manualLevel))) ||
           (manual.manualBuyType == diamond &&
            HasUntaken(manual.manualSpecialItem, common, manual.manualLevel));
}

bool HasFundReward() {
    const auto* setting = BaseSettingConfig::Instance->TryGet("EchoDreamFundID");
    const auto fund = setting ? User().fundGiftInfo.find(setting->Value1) : User().fundGiftInfo.end();
    return fund != User().fundGiftInfo.end() &&
           std::ranges::any_of(fund->second, [](const S2C_FundGiftInfo& page) {
               return HasReady(page.commonReward) || HasReady(page.specialReward);
           });
}

// Only the last level's.
bool HasReturnPassReward() {
    const S2C_PlayerReturnBattlePass& pass = User().playerReturnBattlePassData;
    const int level = pass.battlePassLevel;
    if (level < 1 || level >= PlayerReturnBattlePassConfig::Instance->NumRows()) return false;
    return level <= std::ssize(pass.battlePassItem) &&
           (HasUntaken(pass.battlePassItem, level - 1, level) ||
            (pass.battlePassBuyType == 1 && HasUntaken(pass.battlePassSpecialItem, level - 1, level)));
}

bool HasNextCardPage() {
    const S2C_ActivityFlipCardInfo& cards = User().activityFlipCardInfo;
    const auto pages = std::ranges::count(FlipCardTurnConfig::Instance->rowList(), cards.season,
                                          &FlipCardTurnConfigRow::Season);
    return cards.season >= 1 && cards.curPage < pages &&
           std::ranges::all_of(cards.boxStatus, [](int state) { return state == 2; });
}

const RedDotCondition conditions[] = {
    {"NewPlayerRevel", &HasNewPlayerCard},
    {"AnniversaryActivity", &HasFreeSideBattle},
    {"AnniversarySign", [] { return !User().anniversaryInfoData.isFinishAnniversarySign; }},
    {"SevenLoginDay", [] { return !User().isFinishDailySign; }},
    {"NewSevenDayBox",
     [] { return User().fireBookInfo.remainTime >= 1 && HasReady(User().fireBookInfo.boxStateArray); }},
    {"NewSevenDayTask", &HasFireBookTask},
    {"MagicBoxManualReward", &HasManualReward},
    {"MagicBoxManualTask",
     [] {
         constexpr int lastLevel = 30;
         const S2C_MagicBoxManualView& manual = User().magicBoxManualData;
         return manual.manualLevel < lastLevel && HasFinished(manual.manualTask);
     }},
    {"EchoDreamFundReward", &HasFundReward},
    {"PerDayEnergyBox",
     [] {
         return IsUnlocked(UnlockItem::EnergyTreasureBox) && HasReady(User().abyssalBoxInfoData.dayState);
     }},
    {"PerWeekEnergyBox",
     [] {
         return IsUnlocked(UnlockItem::EnergyTreasureBox) && HasReady(User().abyssalBoxInfoData.weekendState);
     }},
    {"Invite", [] { return !User().isFinishInviteTask(); }},
    {"PlayerReturnCheckIn",
     [] { return !User().isPlayerReturnFinishDailySign && User().playerReturnFinishDailySign < 8; }},
    {"PlayerReturnBattlePass", &HasReturnPassReward},
    {"PlayerReturnTask", [] { return HasFinished(User().playerReturnDailyTaskData); }},
    {"PlayerReturnActivityGuide", [] { return false; }},
    {"PlayerReturnGiftPack", [] { return true; }},
    {"ActivityFlipCardRed",
     [] { return HasFreePack(User().activityFlipCardInfo.giftpackData) || HasNextCardPage(); }},
};

// For activities to come: the settings may name them already.
const auto preserved = [] {
    std::vector<RedDotCondition> all;
    for (int i = 1; i <= 9; i++)
        all.emplace_back("PreserveCondition" + std::to_string(i), [] { return false; });
    return all;
}();

}  // namespace

}  // namespace vobrk
