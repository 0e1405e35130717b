// The modes that aren't chapters: their list, who can play them, and their difficulties.
#include "engine/base/EnumName.h"
#include "engine/ui/Animate.h"
#include "game/account/Entry.h"
#include "game/account/TimeTexts.h"
#include "game/account/UnlockedItems.h"
#include "game/account/UserDataManager.h"
#include "game/account/money/Money.h"
#include "game/config/Battlefield.h"
#include "game/config/HubPages.h"
#include "game/config/Modes.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/Settings.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/panels/start/GameStartNotification.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/goods/Goods.h"
#include "game/ui/marks/RedDot.h"

namespace vobrk {

namespace {

using Utils::FormatTerm;
using Utils::GetTranslationSafely;

constexpr const char *hub = "HuntingActivityNotification", *season = "SeasonAdventureNotification";

// Players start a dream drama from here, or from the page of the event that it belongs to.
enum { FromItsPage = 1, FromHere };

// Why the player can't enter; empty if the mode is open.
std::string WhyLocked(GameType::Mode mode) {
    if (mode == GameType::IDB &&
        User().newCardPackageData.GetCardTotalStarLevel() < Battlefield::starsToEnter)
        return GetTranslationSafely("IDBToast");
    const auto item = InfoOf(mode).unlockItem;
    if (!item || IsUnlocked(*item)) return "";
    return Utils::GetWhyUnlockItemLockStr(*item);
}

int Tickets(const AffixationConfigRow& row) {
    return row.PayType.empty() ? 0 : Utils::GetMoneyNum(row.PayType[0]);
}

std::string EntriesLeft(const char* affixation) {
    const AffixationConfigRow& row = *AffixationConfig::Instance->Get(affixation);
    if (row.FreeEnterNum == -1) return "";
    const int tickets = Tickets(row), free = User().FreeEntries(affixation);
    if (free >= 1 || tickets == 0) return FormatTerm("今日剩余次数：{0}/{1}", free, row.FreeEnterNum);
    return tickets > 0 ? FormatTerm("剩余门票：{0}", tickets) : "";
}

std::string SkyBattleEntries() {
    const AffixationConfigRow& row = *AffixationConfig::Instance->Get("SkyBattle");
    const int free = User().GotoSkyBattleNum();
    if (free >= 1) return FormatTerm("RemainFreeTips", free, row.FreeEnterNum);
    const auto ticket = row.PayType.empty() ? std::nullopt : UIUtils::FindGoods(row.PayType[0], "");
    return ticket ? FormatTerm("{0}剩余：{1}", ticket->name, Tickets(row)) : "";
}

std::string EndsIn(int weekDay, int hour) {
    return GetTranslationSafely("结算倒计时 ") + UIUtils::GetRemainTimeByDay(weekDay, hour);
}

// The text below an open mode.
std::string EntryState(GameType::Mode mode) {
    constexpr int thursday = 4, friday = 5;
    switch (mode) {
        case GameType::Tower:
            return EndsIn(friday, 6);
        case GameType::DeepDark:
        case GameType::IDB:
            return EndsIn(thursday, 15);
        case GameType::SkyBattle:
            return SkyBattleEntries();
        case GameType::ActivityGamePlay:
            return EntriesLeft("DreamDrama");
        case GameType::SZBattle:
        case GameType::SeasonAdventure:
            return EntriesLeft(InfoOf(mode).affixation);
        case GameType::EchoDream:
            return FormatTerm("门票剩余：{0}/{1}", Tickets(*AffixationConfig::Instance->Get("EchoDream")),
                              BaseSettingConfig::Instance->Get("EchoDreamEnterTicketMaxNum")->Value1);
        default:
            return "";
    }
}

}  // namespace

// --- A mode

void GameStartNotification::GamePlayItem::Init(GameStartNotification& panel) {
    view = &panel;
    btn->SetClick([this] { OnBtnClick(); });
    ruleBtn->SetClick([this] { UIPanelManager::ShowCommonRule(InfoOf(gameType).rule); });
}

void GameStartNotification::GamePlayItem::UpdateGameType(GameType::Mode newType) {
    const std::string name(EnumName(newType));
    gameType = newType;
    if (auto* redDot = Root()->GetComponent<RedDot>()) redDot->SetNode("GameStart_" + name, false, true);
    gameplayBG->SetSprite("GameStart/newGameStart_" + name);
    nameText->text = GetTranslationSafely(name + "Name");
    rewardText->text = GetTranslationSafely(name + "Reward");
    lockText->text = WhyLocked(gameType);
    locked = !lockText->text.empty();
    lockObj->SetActive(locked);
    bottomText->text = locked ? "" : EntryState(gameType);
}

void GameStartNotification::GamePlayItem::OnBtnClick() {
    if (locked) return;
    switch (gameType) {
        case GameType::SkyBattle:
            if (Utils::CheckCanEnterGame(gameType, "", false)) view->ShowDifficulties(*this);
            return;
        case GameType::DreamDrama:
        case GameType::ActivityGamePlay:
            return OnDreamDramaClick();
        case GameType::SZBattle:
            return UIPanelManager::ShowPanel(hub, HubPages::Camps, 0);
        case GameType::EchoDream:
            return Utils::AskForEchoDream();
        case GameType::SeasonAdventure:
            view->OnCloseBtnClick();
            return UIPanelManager::ShowPanel(season, 0);
        default:
            return view->JoinGame(gameType, 0, std::string(EnumName(gameType)));
    }
}

void GameStartNotification::GamePlayItem::OnDreamDramaClick() {
    const int way = BaseSettingConfig::Instance->Get("ActivitySpecialScene")->Value1;
    if (way == FromItsPage) {
        const auto& pages = BaseSettingConfig::Instance->Get("ActiveActivityIsOpen")->Value3;
        if (!pages.empty()) UIPanelManager::ShowPanel(hub, pages[0], 0);
        return;
    }
    if (way != FromHere)  // the event has ended while the list was open
        return Toast("本期活动已结束");
    const AffixationConfigRow& row = *AffixationConfig::Instance->Get("DreamDrama");
    const bool canEnter = row.FreeEnterNum != -1 && (Tickets(row) > 0 || User().GotoDreamDramaNum() > 0);
    if (!canEnter) return Toast("今日进入次数已达到上限");
    view->JoinGame(gameType, 0, "DreamDrama");
}

// --- The lists

void GameStartNotification::OnDailyBtnClick() {
    UpdateGamePlay("日常副本", {GameType::EchoDream, GameType::SkyBattle});
}

void GameStartNotification::OnWeeklyBtnClick() {
    UpdateGamePlay("每周竞技", {GameType::Tower, GameType::DeepDark, GameType::IDB});
}

void GameStartNotification::OnActivityBtnClick() {
    std::vector<GameType::Mode> modes;
    for (const std::string& scene : BaseSettingConfig::Instance->Get("ActivitySpecialScene")->Value2)
        modes.push_back(scene == SceneName::Scene_DreamDramaMap        ? GameType::DreamDrama
                        : scene.starts_with(SceneName::Scene_SZBattle) ? GameType::SZBattle
                                                                       : GameType::ActivityGamePlay);
    if (modes.empty()) modes.push_back(GameType::DreamDrama);
    UpdateGamePlay("活动玩法", modes);
}

void GameStartNotification::OnSeasonAdventureBtnClick() {
    UpdateGamePlay("赛季副本", {GameType::SeasonAdventure});
}

void GameStartNotification::UpdateGamePlay(const std::string& title,
                                           const std::vector<GameType::Mode>& modes) {
    gamePlayText->text = GetTranslationSafely(title);
    gamePlayBG->SetActive(true);
    gamePlayBG->alpha = 0;
    Animate::Fade(*gamePlayBG.Object(), 1, 0.3f);
    gamePlayItemArray.Fill(modes, [this](GamePlayItem& item, GameType::Mode mode, int) {
        item.Init(*this);
        item.UpdateGameType(mode);
    });
}

void GameStartNotification::OnGamePlayCloseBtnClick() {
    Animate::Fade(*gamePlayBG.Object(), 0, 0.3f)->OnComplete([this] { gamePlayBG->SetActive(false); });
    HideDifficulties();
}

void GameStartNotification::ShowDifficulties(const GamePlayItem& item) {
    difficultyGameType = item.gameType;
    difficultyBtnGroup.Object()->SetParent(item.Root(), false);
    difficultyBtnGroup->anchoredPosition = {0, -75};
    difficultyBtnGroup->SetActive(true);
}

void GameStartNotification::HideDifficulties() {
    difficultyBtnGroup.Object()->SetParent(gamePlayBG.Object(), false);
    difficultyBtnGroup->SetActive(false);
}

}  // namespace vobrk
