#include "game/panels/lobby/PromotionBox.h"

#include <algorithm>

#include "game/account/Progress.h"
#include "game/account/TaskWays.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

void PromotionBox::HunterMissionObj::UpdateHuntingMission(const NewHunterItemConfigRow& row) {
    constexpr int lastLevelWithMarks = 8;
    const bool isDone = UIUtils::IsNewHunterItemFinish(row);
    content->text = row.Translate(row.Name_TxLocalize);
    Finish->SetActive(isDone);
    gotobtn->SetActive(!isDone);
    red->SetActive(!isDone && UserDataManager::Instance()->hunterLevel <= lastLevelWithMarks);
    gotobtn->SetClick([id = row.ID] {
        if (const auto* item = NewHunterItemConfig::Instance->TryGet(id))
            UIUtils::NewHunterItemConfigGoto(*item);
    });
}

void PromotionBox::UpdateHunterMission() {
    constexpr int lastLevel = 17;  // above it only the panel of ranks shows the conditions
    const int level = UserDataManager::Instance()->hunterLevel;
    const auto* next = NewHunterConfig::Instance->TryGet(level + 1);
    const bool isShown = next && level >= 1 && level <= lastLevel;
    const bool isReached = isShown && UIUtils::IsCanLevelUpHunterLevel();
    FinshUpLevel->SetActive(isReached);
    HunterLevelBG->SetActive(isShown && !isReached);
    finishUpLevelBtn->SetClick([this] { promotion.Ask<S2C_LevelUpHunter>(C2S_LevelUpHunter()); });
    if (!isShown || isReached) return;

    // Unfinished conditions come first, the table's last one at the top.
    std::vector<const NewHunterItemConfigRow*> items;
    for (const std::string& id : next->NewHunterItemConfig) {
        if (std::ssize(items) == MissionItem.Count()) break;
        const auto* row = NewHunterItemConfig::Instance->TryGet(id);
        if (row) items.insert(UIUtils::IsNewHunterItemFinish(*row) ? items.end() : items.begin(), row);
    }
    for (int i = 0; i < MissionItem.Count(); i++) {
        const bool isUsed = i < std::ssize(items);
        MissionItem[i].SetActive(isUsed);
        if (isUsed) MissionItem[i].UpdateHuntingMission(*items[static_cast<size_t>(i)]);
    }
    constexpr float ofTitle = 60, ofItem = 54;
    HunterLevelBG->sizeDelta.y = ofTitle + ofItem * static_cast<float>(items.size());

    const int box = next->NewTreasureConfig;
    hunterLevelBtn->SetActive(box > 0);
    hunterLevelBtn->SetClick(
        [box] { UIPanelManager::ShowPanel("ViewTreasureChestNotification", box, std::string()); });
}

}  // namespace vobrk
