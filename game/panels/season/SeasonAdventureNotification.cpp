#include "game/panels/season/SeasonAdventureNotification.h"

#include "engine/platform/SettingsStore.h"
#include "game/account/connection/LogManager.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/Texts.h"
#include "game/core/AudioClipManager.h"
#include "game/online/QuillonNetwork.h"
#include "game/panels/kit/MoneyUI.h"
#include "game/panels/season/SeasonSystemUtils.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/marks/RedDotManager.h"

namespace vobrk {

namespace {

using Panel = SeasonAdventureNotification;
const auto registered = PanelClass<Panel>({}, {{"GotoTargetPanel", MethodOf<Panel>(&Panel::GotoTargetPanel)},
                                               {"OnCloseBtnClick", MethodOf<Panel>(&Panel::OnCloseBtnClick)}})
                            .Sample(0);

constexpr int treasureKey = 30007;

int Ticket() { return AffixationConfig::Instance->Get("SeasonAdventure")->PayType.at(0); }

std::string RuleOf(int page) { return Text("SeasonAdventure_Introduce{0}", page); }

void OpenStory() { UIPanelManager::ShowPanel("SeasonStoryNotification"); }

}  // namespace

void SeasonAdventureNotification::Awake() {
    BaseUIPanel::Awake();
    closeBtn->SetClick([this] { OnCloseBtnClick(); });
    storyBtn->SetClick(&OpenStory);
    ruleBtn->SetClick([this] { UIPanelManager::ShowCommonRule(RuleOf(pages.Opened())); });
    pages.onOpen = [this](int page) { ShowHeader(page); };
    SetPages();
    OnReply<S2C_SeasonAdventureInfo>([this](const S2C_SeasonAdventureInfo& reply) {
        if (reply.rtCode == ApiMessage::Success) UpdateSeasonLevelInfo();
    });
    OnReply<S2C_Login>([this](const S2C_Login&) { BeginAnew(); });
}

void SeasonAdventureNotification::SetPages() {
    shownEnd = SeasonSystemUtils::Season().remainTime;
    auto page = [](const char* layout, const char* name, const char* mark, const char* sign) {
        return Pages::Page{.layout = layout, .name = name, .mark = mark, .sign = sign};
    };
    Pages::Page talents = page("^^SeasonTalentNotification.prefab", "赛季天赋", "", "Signs/talent");
    talents.open = [] { UIPanelManager::ShowPanel("SeasonTalentNotification"); };
    pages.Set(
        {page("^^SeasonEnterPanel.prefab", "远征", "", "Signs/season"), talents,
         page("^^SeasonBattlePassPanel.prefab", "手册", "SeasonAdventure_WarToken", "Signs/pass"),
         page("^^SeasonTaskPanel.prefab", "任务", "SeasonAdventure_Task", "Signs/tasks"),
         page("^^SeasonPrivilegeCardPanel.prefab", "特权", "SeasonAdventure_Privilege", "Signs/crown"),
         page("^^SeasonTeamPanel.prefab", "小队", "SeasonAdventure_Team_Message", "Signs/friends"),
         page("^^SeasonShopPanel.prefab", "商店", "SeasonAdventure_Shop", "Signs/shop"),
         page("^^SeasonTreasureBoxPanel.prefab", "宝匣", "SeasonAdventure_OpenTreasureBox", "Signs/chest")});
}

void SeasonAdventureNotification::ShowWithParams(int viewIndex) {
    Show();
    GotoTargetPanel(viewIndex);
}

void SeasonAdventureNotification::GotoTargetPanel(int index) { pages.Open(index); }

void SeasonAdventureNotification::OnShow() {
    BaseUIPanel::OnShow();
    BeginAnew();
    AudioClipManager::OverrideBGM("Season", true);
    TellStoryOnce();
}

void SeasonAdventureNotification::OnHide() { AudioClipManager::OverrideBGM("Season", false); }

void SeasonAdventureNotification::OnCloseBtnClick() {
    pages.Open(Enter);
    RedDotManager::UpdateNode("SeasonAdventure");
    Hide();
}

// The pages may still show a season that is over.
void SeasonAdventureNotification::BeginAnew() {
    if (shownEnd != SeasonSystemUtils::Season().remainTime) {
        SetPages();
        pages.Open(Enter);
    }
    countDown->SetEnd(shownEnd);
    UpdateSeasonLevelInfo();
}

void SeasonAdventureNotification::ShowHeader(int page) {
    const bool isAboutLevels = page == Pass || page == Tasks,
               isAboutOne = page == Enter || page == TreasureBox;
    seasonLevelObj->SetActive(isAboutLevels);
    countDown->SetActive(!isAboutLevels);
    storyBtn->SetActive(!isAboutLevels);
    ruleBtn->SetActive(CommonRuleConfig::Instance->ContainsKey(RuleOf(page)));
    moneyUI1->SetActive(!isAboutOne);
    moneyUI2->SetActive(!isAboutOne);
    moneyUI3->SetActive(isAboutOne);
    if (isAboutOne)
        moneyUI3.Object()->GetComponent<MoneyUI>()->SetMoneyType(page == Enter ? Ticket() : treasureKey);
}

void SeasonAdventureNotification::UpdateSeasonLevelInfo() {
    const auto& season = SeasonSystemUtils::Season();
    const int needed = SeasonSystemUtils::ExpOfLevel();
    seasonLevelText->text = std::to_string(season.seasonLevel);
    experienceText->text = Text("{0}/{1}", season.seasonExp, needed);
    progressLine->SetValue(static_cast<float>(season.seasonExp) / static_cast<float>(needed));
}

// Players who have already played this season know its story. Seasons come back, so the time of its end says
// whether it is the same one.
void SeasonAdventureNotification::TellStoryOnce() {
    const auto& season = SeasonSystemUtils::Season();
    const std::string key = "SeasonStoryNotification" + QuillonNetwork::player().UserId;
    const auto told = static_cast<int32_t>(season.remainTime);
    SettingsStore& store = SettingsStore::Default();
    if (season.seasonId == 0 || season.seasonLevel > 0 || store.Get<int32_t>(key, 0) == told) return;
    LogManager::LogEventToServer(30053, {});
    OpenStory();
    store.Set<int32_t>(key, told);
    store.Save();
}

}  // namespace vobrk
