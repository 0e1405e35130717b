// Marks of the town's buttons.
#include "engine/platform/SettingsStore.h"
#include "game/account/Money.h"
#include "game/account/Progress.h"
#include "game/account/reddots/Waiting.h"
#include "game/config/tables/GiftPacks.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Tasks.h"
#include "game/online/QuillonNetwork.h"

namespace vobrk {

bool Waiting::HasFreePack(const std::vector<S2C_GiftPackData>& packs) {
    return std::ranges::any_of(packs, [](const S2C_GiftPackData& pack) {
        const auto* row = GiftpackConfig::Instance->TryGet(pack.gifpackID);
        return row && row->Price == 0 && pack.lavebuyNum > 0;
    });
}

namespace {

using namespace Waiting;

bool IsUnread(const S2C_MailData& mail) {
    constexpr int unread = 0, taken = 2;
    return mail.type == 0 ? mail.status == unread : mail.type == 1 && mail.status != taken;
}

// Of several packs that are offered in order, the next one is free.
bool IsNextPackFree() {
    const S2C_RecommendGift& offers = User().recommendGiftInfo;
    for (size_t i = 0; i < std::min(offers.pages.size(), offers.paidIndex.size()); i++) {
        const auto* offer = GiftPackRecommendConfig::Instance->TryGet(offers.pages[i]);
        const int next = offers.paidIndex[i];
        if (!offer || offer->GiftpackType != 1 || next < 0 || next >= std::ssize(offer->GiftpackID)) continue;
        const auto* pack = GiftpackConfig::Instance->TryGet(offer->GiftpackID[static_cast<size_t>(next)]);
        if (pack && pack->Price == 0) return true;
    }
    return false;
}

bool IsChainGiftFree() {
    const S2C_RecommendGift& offers = User().recommendGiftInfo;
    return !offers.pages.empty() && !offers.freeGiftStatesArray.empty() &&
           Utils::ArrayContain(offers.freeGiftStatesArray[0].states, 0);
}

bool HasWarTokenReward() {
    constexpr int lastLevel = 60;
    const S2C_WartokenView& token = User().warTokenData;
    const int reached = std::min(token.wartokenLevel, static_cast<int>(token.wartokenItem.size()));
    return token.wartokenLevel <= lastLevel &&
           (HasUntaken(token.wartokenItem, 0, reached) ||
            (token.special == 1 && HasUntaken(token.wartokenSpecialItem, 0, reached)));
}

bool HasTaskBox() {
    const auto* board = TaskConfig::Instance->TryGet(1);
    if (!board) return false;
    const auto& boxes = User().taskboxstate;
    for (size_t i = 0; i < std::min(boxes.size(), board->ActiveValue.size()); i++) {
        if (boxes[i] == 1 && User().totalactive >= board->ActiveValue[i]) return true;
    }
    return false;
}

bool CanDrawCards() {
    constexpr int beginnersBelow = 15, price = 270, scroll = 40, scrolls = 10;
    return User().hunterLevel < beginnersBelow &&
           (User().newYearMoney >= price || Utils::GetMoneyNum(scroll) >= scrolls);
}

// The store's page gives something to who opens it for the first time.
bool IsStorePageNew() {
    const auto* page = BaseSettingConfig::Instance->TryGet("TapTapSignUrl");
    if (!page || page->Value2.empty()) return false;
    const std::string key = page->Value2[0] + QuillonNetwork::player().UserId;
    return SettingsStore::Default().Get<std::string>(key, "") != "1";
}

const RedDotCondition conditions[] = {
    {"Mail", [] { return std::ranges::any_of(User().mailDataList, &IsUnread); }},
    {"GiftPackFree",
     [] {
         return std::ranges::any_of(User().giftPackRefreshViewArray, [](const S2C_GiftRefreshView& slot) {
             return slot.refreshNum >= 1 && slot.refreshType == 0;
         });
     }},
    {"RecommendGift1", &IsNextPackFree},
    {"RecommendGift3", &IsChainGiftFree},
    {"FirstRecharge", [] { return !User().isGetFirtRecharge; }},
    {"FirstRechargeCumulative", [] { return User().isGetFirtRechargeCumulative; }},
    {"MonthCard", [] { return User().monthCardInfo.day >= 1 && User().monthCardInfo.boxState == 1; }},
    {"WeeklyActivityGamePlay",
     [] {
         return HasReady(User().weeklyLuckyTurntableInfo.boxStatus) ||
                HasReady(User().weeklyCardTurnInfo.boxStatus);
     }},
    {"WeeklyActivityTask",
     [] {
         const S2C_OpenWeeklyActivityView& activity = User().weeklyActivityData;
         return HasFinished(activity.weeklyTaskData) || HasReady(activity.boxStateArray);
     }},
    {"WeeklyActivityGiftPack", [] { return HasFreePack(User().weeklyActivityData.weeklyGiftpackData); }},
    {"PlayerLevel", &UIUtils::IsCanLevelUpHunterLevel},
    {"WarToken", &HasWarTokenReward},
    {"NewComerExchange", [] { return User().hunterLevel < 4; }},
    {"DailyTask",
     [] {
         return IsUnlocked(UnlockItem::EveryDayMission) &&
                (HasFinished(User().dailyTaskDataArray) || HasTaskBox());
     }},
    {"DailyTaskComplete",
     [] {
         return IsUnlocked(UnlockItem::EveryDayMission) &&
                std::ranges::all_of(User().dailyTaskDataArray, &S2C_DailyTaskData::isFinish);
     }},
    {"Achievement",
     [] {
         return std::ranges::any_of(User().achievementDataRedImageList, [](int boxes) { return boxes >= 1; });
     }},
    {"CardBox", &UIUtils::CardIsCanLevelUp},
    {"FactorBag", [] { return User().FreeSmashEgg; }},
    {"FreeGoods", [] { return User().IsFreeGoods; }},
    {"SummonCard", &CanDrawCards},
    {"FreeSummonSigil",
     [] {
         return IsUnlocked(UnlockItem::SigilExtract) && (User().magicTime < 1 || User().advancedTime < 1);
     }},
    {"TapLogin", &IsStorePageNew},
};

}  // namespace

}  // namespace vobrk
