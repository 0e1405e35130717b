#include "game/panels/modes/tower/TowerPages.h"

#include "game/account/Entry.h"
#include "game/account/UnlockedItems.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/panels/rooms/RoomStartCountNotification.h"
#include "game/ui/Toast.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"
#include "game/ui/goods/HeadIconUtil.h"

namespace vobrk {

using Utils::GetTranslationSafely;

void TowerPages::Awake() {
    BaseUIPanel::Awake();
    introduceText->text = UIUtils::FastGetBaseTxLocalizeConfigLocalize(mode.introduction, 0);
    startBtn->SetClick([this] { Enter(); });
    UIUtils::SetTipsBtn(
        *lockIamgeBtn,
        [this] {
            return UIUtils::Tip{GetTranslationSafely("提示"),
                                Utils::GetWhyUnlockItemLockStr(mode.unlockItem)};
        },
        TipsPosition::Down, TipsAlign::Left);
    showRewardBtn->SetClick([this] { UIPanelManager::ShowPanel(mode.rewardPanel); });
    personalInfoGroup->rankRewardBtn->interactable = false;
    bestObj->SetActive(false);  // until the service has answered
    noBestText->SetActive(false);
    pages.onSelect = [this](int page) { ShowPage(page); };
    pages.SetButtons({&modeBtn[0], &modeBtn[1]});
}

void TowerPages::Show() {
    BaseUIPanel::Show();
    const bool isLocked = !IsUnlocked(mode.unlockItem);
    lockIamgeBtn->SetActive(isLocked);
    Utils::SetUsable(*startBtn, !isLocked);
    pages.Select(0);
}

void TowerPages::OnShow() {
    BaseUIPanel::OnShow();
    ShowPeriod();
    AskRanking();
    AskBoxes();
}

void TowerPages::OnHide() { pages.Select(0); }

void TowerPages::ShowPage(int page) {
    playPanel->SetActive(page == 0);
    rankPanel->SetActive(page != 0);
}

// --- Floors

void TowerPages::ShowPeriod() {
    period = ReadPeriod();
    factorItem.Fill(period.factors, [this](FactorItem& item, const std::string& factor, int index) {
        const auto place = static_cast<size_t>(index);
        item.factorIcon->SetSprite(place < period.icons.size() ? period.icons[place] : "");
        item.factorIntroduce->text = factor;
    });
    ShowFloors({});
}

// The highest floor is at the top. If `newStates` is shorter, the other boxes keep their states.
void TowerPages::ShowFloors(const std::vector<int>& newStates) {
    enum { Short, Ready, Taken };
    states.resize(period.floors.size(), Short);
    for (size_t i = 0; i < std::min(states.size(), newStates.size()); i++) states[i] = newStates[i];
    const bool isInRoom = mode.isGatheringRoom();
    const std::vector<int> highestFirst(period.floors.rbegin(), period.floors.rend());
    levelItem.Fill(highestFirst, [&](LevelItem& item, int floor, int index) {
        const size_t place = period.floors.size() - 1 - static_cast<size_t>(index);
        const int state = states[place], box = place < period.boxes.size() ? period.boxes[place] : 0;
        const auto* row = NewTreasureConfig::Instance->TryGet(box);
        constexpr int noRarity = 3;
        item.levelText->text = Utils::FormatTerm("层", floor);
        item.reward.Show(RewardsOfBox(box));
        item.rewardBtn->SetSprite(Text("ChestTreasure/chestRewardLIcon_{0}_{1}",
                                       row && row->Rarity > 0 ? row->Rarity - 1 : noRarity, state));
        item.rewardBtn->SetActive(!isInRoom);
        item.rewardBtnBg->SetActive(!isInRoom && state == Ready);
        item.effect->SetActive(state == Ready);
        item.rewardBtn->SetClick([this, place] { PressBox(place); });
    });
}

void TowerPages::PressBox(size_t place) {
    enum { Short, Ready };
    if (states.at(place) == Ready) return OpenBox(period.boxes.at(place));
    Toast(states[place] == Short ? "未完成" : mode.taken);
}

// --- Starting the run

void TowerPages::Enter() {
    if (!IsUnlocked(mode.unlockItem)) return TellWhyLocked(mode.unlockItem);
    if (SceneName::IsLobby())
        return TutorialMenuMgr::Instance()->JoinOrCreateRoomInLobbyScene(mode.type, 0, "");
    RoomStartCountNotification::EnterGame([scene = mode.firstScene] { return std::string(scene); });
    Hide();
}

// --- The ranking

void TowerPages::ShowRanking(const TowerRanking& ranking, int64_t endTime, const std::string& nobody) {
    towerScrollRect.Fill(
        static_cast<int>(ranking.places.size()),
        [this, places = ranking.places](TowerRankRow& row, int index) {
            row.Show(places.at(static_cast<size_t>(index)), mode.rewardPanel);
        },
        true);
    noneText->SetActive(ranking.places.empty());
    personalInfoGroup->SetActive(ranking.own.has_value());
    noPersonalInfoGroup->SetActive(!ranking.own);
    noInfoTipsText->text = nobody;
    if (ranking.own) personalInfoGroup->Show(*ranking.own, mode.rewardPanel);
    bestObj->SetActive(ranking.best.has_value());
    noBestText->SetActive(!ranking.best);
    if (ranking.best) HeadIconUtil::SetHeadIcon(*myHeadImage, ranking.best->hero, ranking.best->skin);
    endTimeText->SetEnd(endTime, [this] { endTimeText->text = GetTranslationSafely(mode.closed); });
}

}  // namespace vobrk
