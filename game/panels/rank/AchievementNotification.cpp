#include "game/panels/rank/AchievementNotification.h"

#include "engine/ui/Flow.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/Texts.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/protocol/messages/TaskMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/marks/UIRedImageHelper.h"

namespace vobrk {

namespace {

const PanelClass<AchievementNotification> registered;

constexpr int ofOneKind = 10000;  // ids

std::string DateOf(int64_t seconds) {
    const std::tm day = Utils::GetCurrentTime(seconds);
    return Text("{0:04}.{1:02}.{2:02}", day.tm_year + 1900, day.tm_mon + 1, day.tm_mday);
}

bool HasTreasure(int tab) {
    const std::vector<int>& waiting = UserDataManager::Instance()->achievementDataRedImageList;
    return tab < std::ssize(waiting) && waiting[static_cast<size_t>(tab)] > 0;
}

}  // namespace

void AchievementNotification::ShowSigns(Widget& trophy, Widget& icon, const AchievementConfigRow& row,
                                        bool isPale) {
    const std::string suffix = isPale ? "_none" : "";
    trophy.SetSprite(Text("Achievement/achTrophy_{0}{1}", row.ID / ofOneKind, suffix));
    icon.SetSprite((row.IconSprite.empty() ? "Achievement/achIcon_1" : row.IconSprite) + suffix);
}

void AchievementNotification::AchievementItem::Show(const AchievementConfigRow& row) {
    const S2C_AchievementData& data = UserDataManager::Instance()->GetAchievementData(row.ID);
    const bool isDone = data.finishNum >= row.NeedNum;
    ShowSigns(*iconBgImage, *iconImage, row, !isDone);
    nameText->text = row.Translate(row.Name_TxLocalize);
    nameText->textColor = isDone ? Utils::RGBAInt2Color(227, 229, 61) : Color();
    unlockText->text = isDone ? Utils::FormatTerm("成就解锁日期", DateOf(data.finishTime))
                              : Utils::GetTranslationSafely("未解锁等级");
    redImageObj->SetActive(isDone && row.OpenTreasureId != 0 && !data.isOpenTreasure);
    SetClick([id = row.ID] {
        UIPanelManager::ShowPanel("AchievementDetailNotification", *AchievementConfig::Instance->Get(id),
                                  UserDataManager::Instance()->GetAchievementData(id));
    });
}

void AchievementNotification::SetData() {
    titleText->text = Utils::GetTranslationSafely("猎魔成就");
    isShowFirstList = isShowDownTips = isShowTopTips = true;
}

void AchievementNotification::Awake() {
    BaseFullViewNotification::Awake();
    ShowTabs();
    firstTabs.onSelect = [this](int chosen) {
        tab = chosen;
        scrollView->SetNormalizedPosition({0, 1});
        ShowTab();
    };
    OnReply<S2C_OpenAchievementTreasure>([this](const S2C_OpenAchievementTreasure&) { ShowTab(); });
}

void AchievementNotification::ShowTabs() {
    const BaseTxLocalizeConfigRow& names = *BaseTxLocalizeConfig::Instance->Get("AchievementTabName");
    std::vector<FirstTabItemData> tabs;
    for (const std::string& name : names.value1_TxLocalize)
        tabs.push_back({0, "", "", names.Translate(name)});
    CreateFirtTabItem(tabs);
    for (int i = 0; i < firstTabItemList.Count(); i++) {
        TabItem& item = firstTabItemList[i];
        auto* mark = item.Root()->AddComponent<UIRedImageHelper>();
        mark->redImageObj = item.redImg.Object();
        mark->Init(EventName::RedImageEvent::Achievement, [i] { return HasTreasure(i); });
    }
}

void AchievementNotification::OnShow() {
    BaseFullViewNotification::OnShow();
    firstTabs.Select(0);
}

// On wider screens more of them fit into a line.
void AchievementNotification::LateUpdate() {
    scrollView->Content()->Owner()->GetComponent<Flow>()->limit = scrollView->Size().x;
}

void AchievementNotification::ShowTab() {
    std::vector<const AchievementConfigRow*> rows;
    for (const AchievementConfigRow& row : AchievementConfig::Instance->rowList())
        if (row.ID / ofOneKind - 1 == tab) rows.push_back(&row);
    achievementItem.Fill(
        rows, [](AchievementItem& item, const AchievementConfigRow* row, int) { item.Show(*row); });
    const std::map<int, int>& done = UserDataManager::Instance()->achievementDataFinishDic;
    const auto ofTab = done.find(tab + 1);
    downTipText->text =
        Utils::GetTranslationSafely("Achieveprogre") +
        Text("{0}/<color=#EE5CFF>{1}</color>", ofTab == done.end() ? 0 : ofTab->second, rows.size());
}

}  // namespace vobrk
