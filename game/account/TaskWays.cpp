#include "game/account/TaskWays.h"

#include <algorithm>
#include <functional>
#include <memory>

#include "game/account/Entry.h"
#include "game/account/UnlockedItems.h"
#include "game/account/UserDataManager.h"
#include "game/config/Battlefield.h"
#include "game/config/HubPages.h"
#include "game/config/UnlockItem.h"
#include "game/config/tables/Activities.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/config/tables/Tasks.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/dialogs/UINotificationUtil.h"

namespace vobrk {

namespace {

using Way = std::function<void()>;
using Ways = std::vector<Way>;  // by CheckType

template <class... Args>
Way To(const char* panel, Args... args) {
    return [=] { UIPanelManager::ShowPanel(panel, args...); };
}

std::string ChosenHero() { return UserDataManager::Instance()->userChooseHero; }

std::shared_ptr<MyRoleData> RoleOf(std::string_view hero) {
    const MyRoleData* role = UserDataManager::Instance()->GetRole(hero);
    return role ? std::make_shared<MyRoleData>(*role) : nullptr;
}

Way ToHero(int tab) {
    return [tab] { UIUtils::OpenHero(ChosenHero(), tab); };
}

void ToHeroEffects() {
    if (auto role = RoleOf(ChosenHero())) UIPanelManager::ShowPanel("NewArkEffectNotification", role, 0);
}

void ToAchievements() {
    if (IsUnlocked(UnlockItem::Achievement)) return UIPanelManager::ShowPanel("AchievementNotification");
    TellWhyLocked(UnlockItem::Achievement);
}

void Go(const Ways& ways, int checkType) {
    if (checkType >= 0 && checkType < std::ssize(ways)) ways[static_cast<size_t>(checkType)]();
}

// What daily tasks and those of the first seven days have in common.
Ways TaskWays(int id, const Ways& others) {
    constexpr int lightFactors = 10003;
    Ways ways{To("GameStartNotification"),
              To("HuntingActivityNotification", HubPages::Bounties, 0),
              ToHero(0),
              To("FactorBackpackNotification", id == lightFactors ? 3 : 0),
              To("NewStoreNotification", "BaseCardShop"),
              To("NewCardPackageNotification"),
              To("SummonCardNotification"),
              To("NewStoreNotification", "FactorShop")};
    ways.insert(ways.end(), others.begin(), others.end());
    return ways;
}

}  // namespace

void UIUtils::OpenHero(std::string_view hero, int tab) {
    if (auto role = RoleOf(hero)) UINotificationUtil::ShowNewCharacterNotification(role, false, tab, {});
}

void UIUtils::DailyTaskConfigGoto(const DailyTaskConfigRow& row) {
    const Ways others{To("NewForgingNotification"),
                      To("NewForgingPotionNotification"),
                      To("NewPetSigilExtractNotification"),
                      To("NewGiftPackNotification", 1, 0, 0),
                      To("HuntingActivityNotification", HubPages::DreamDrama, 0),
                      Utils::AskForEchoDream};
    Go(TaskWays(row.ID, others), row.CheckType);
}

void UIUtils::NewSevenDayTaskConfigGoto(const FireBookConfigRow& row) {
    const Ways others{To("NewStoreNotification", "RewardShop"),
                      ToAchievements,
                      ToHeroEffects,
                      To("NewForgingNotification"),
                      To("NewForgingPotionNotification"),
                      To("TowerNotification"),
                      To("NewPetSigilExtractNotification"),
                      To("NewGiftPackNotification", 1, 4, 0),
                      To("NewStoreNotification", "MagicShop"),
                      To("NewPetsNotification")};
    Go(TaskWays(row.ID, others), row.CheckType);
}

void UIUtils::NewHunterItemConfigGoto(const NewHunterItemConfigRow& row) {
    const Way toModes = [&] {
        constexpr int weekly = 1000, echoDream = 99;
        UIPanelManager::ShowPanel("GameStartNotification");
        if (row.TotalGameType == std::vector{weekly})
            UIPanelManager::InvokePanelMethod("GameStartNotification", "ClickWeeklyBtn");
        if (row.TotalGameType == std::vector{echoDream}) Utils::AskForEchoDream();
    };
    Go({toModes, ToHero(0), ToHero(1), To("HuntingActivityNotification", HubPages::Bounties, 0),
        To("SummonCardNotification"), To("FactorBackpackNotification", 0), ToHero(0),
        To("NewCardPackageNotification"), ToHero(0)},
       row.CheckType);
}

namespace {

constexpr int seasonsEntrance = 21;

// Where tasks of a season and of returning players lead, after the ways that all lists share.
Ways EventWays(UIUtils::TaskList list) {
    using UIUtils::TaskList;
    const Way nowhere = [] {};
    const Way toWeekly = [] {
        UIPanelManager::ShowPanel("GameStartNotification");
        UIPanelManager::InvokePanelMethod("GameStartNotification", "ClickWeeklyBtn");
    };
    const Way toSeason = [=] {
        if (list == TaskList::ReturnGuide) return UIPanelManager::ShowPanel("SeasonAdventureNotification", 0);
        UIPanelManager::InvokePanelMethod("SeasonAdventureNotification", "GotoTargetPanel", {0});
    };
    const Way toSigils = [] {
        UIPanelManager::ShowPanel("NewPetsGemEquipNotification");
        UIPanelManager::InvokePanelMethod("NewPetsGemEquipNotification", "OnModeBtnClick", {1});
    };
    const bool isShort = list == TaskList::ReturnTasks;
    return {
        To("NewForgingNotification"),
        To("NewForgingPotionNotification"),
        To("NewPetSigilExtractNotification"),
        To("NewGiftPackNotification", 1, 4, 0),
        list == TaskList::ReturnGuide ? nowhere : To("HuntingActivityNotification", HubPages::DreamDrama, 0),
        Utils::AskForEchoDream,
        To("TowerNotification"),
        To("NewStoreNotification", "MagicShop"),
        To("NewPetsNotification"),
        To("NewDeepDarkNotification", true),
        To("NewIDBBaseNotification"),
        To("HuntingActivityNotification", HubPages::DailyEnergy, 0),
        toWeekly,
        isShort ? nowhere : toSeason,
        isShort ? nowhere : To("RelicsDrawNotification"),
        isShort ? nowhere : toSigils};
}

// Why a task's mode can't be entered yet; empty if it can.
std::string WhyClosed(int checkType) {
    constexpr int deepDark = 17, battlefield = 18;
    if (checkType == deepDark && !IsUnlocked(UnlockItem::EndlessMap))
        return Utils::GetTranslationSafely("DeepDarkToast");
    if (checkType == battlefield &&
        UserDataManager::Instance()->newCardPackageData.GetCardTotalStarLevel() < Battlefield::starsToEnter)
        return Utils::GetTranslationSafely("异界战场较为危险，需要卡牌总星数超过100时才能进入");
    return "";
}

}  // namespace

bool UIUtils::GoToTask(TaskList list, int checkType) {
    if (const std::string why = WhyClosed(checkType); !why.empty()) {
        UIPanelManager::ShowToast(why);
        return false;
    }
    Go(TaskWays(0, EventWays(list)), checkType);
    return list != TaskList::Season || checkType != seasonsEntrance;
}

}  // namespace vobrk
