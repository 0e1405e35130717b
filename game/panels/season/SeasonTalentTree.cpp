#include "engine/ui/Animate.h"
#include "game/account/TimeTexts.h"
#include "game/account/money/Prices.h"
#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/panels/season/SeasonSystemUtils.h"
#include "game/panels/season/SeasonTalentNotification.h"

// Draws the page of season talents.
namespace vobrk {

namespace {

using SeasonSystemUtils::Season;

const SeasonTalents::Learned& Learned() { return Season().talentData.talentPageData.talentDataArray; }

int LevelCap() {
    const auto& caps = BaseSettingConfig::Instance->Get("SeasonLimitLevel")->Value3;
    const auto place = static_cast<size_t>(Season().seasonNum - 1);
    return place < caps.size() ? std::max(1, caps[place]) : 1;
}

std::string CostText(const char* term, int points, int cost) {
    return Text("{0}  <color={1}>{2}</color>/{3}", Utils::GetTranslationSafely(term),
                points < cost ? "#FFA494" : "#ffffff", points, cost);
}

}  // namespace

const SeasonTalentConfigRow* SeasonTalentNotification::Chosen() const {
    return SeasonTalentConfig::Instance->GetAt(chosen);
}

bool SeasonTalentNotification::IsOpen(int page) const {
    const auto& states = overview.talentPageStateArray;
    const auto place = static_cast<size_t>(page);
    return place < states.size() && states[place] != 0;
}

std::string SeasonTalentNotification::NameOf(int page) const {
    constexpr int plain = 3;
    const auto& names = overview.talentPageNameArray;
    const auto place = static_cast<size_t>(page);
    if (place < names.size() && !names[place].empty()) return names[place];
    return page < plain ? Utils::GetTranslationSafely("魂力页") + std::to_string(page + 1)
                        : Utils::GetTranslationSafely("魔晶解锁魂力页") + std::to_string(page + 1 - plain);
}

void SeasonTalentNotification::ShowPages() {
    constexpr Color open{1, 0.95f, 0.72f}, locked{0.51f, 0.37f, 0.56f};
    for (int page = 0; page < talentPageBtn.Count(); page++) {
        PageItem& item = talentPageBtn[page];
        item.talentText->text = NameOf(page);
        item.talentText->textColor = IsOpen(page) ? open : locked;
        item.lockBtn->SetActive(!IsOpen(page));
        item.wornImg->SetActive(IsOpen(page) && page == overview.talentPage);
    }
    talentPageNameText->text = NameOf(overview.talentPage);
    curTalentNumText->text = std::to_string(overview.talentNum);
}

void SeasonTalentNotification::ShowSeason() {
    constexpr int lastStage = 2;
    const int cap = LevelCap();
    seasonLevelText->text = Text("{0}/{1}", Season().seasonLevel, cap);
    seasonLevelBar->SetValue(static_cast<float>(Season().seasonLevel) / static_cast<float>(cap));
    const int64_t next = Season().seasonTime;  // 0: points come with levels, at any time
    nextTimeText->SetActive(next > 0 && SeasonSystemUtils::GetCurBattlePassStage() != lastStage);
    const std::tm date = UIUtils::ConvertLongToDateTime(next);
    nextTimeText->text = Utils::FormatTerm("下次魂力点解锁时间", date.tm_mon + 1, date.tm_mday, date.tm_hour,
                                           Text("{0:02}", date.tm_min));
}

void SeasonTalentNotification::ShowTree() {
    constexpr float lit = 1, dark = 0.28f;
    for (int i = 0; i < talentBtn.Count(); i++) {
        const SeasonTalentConfigRow* talent = SeasonTalentConfig::Instance->GetAt(i);
        TalentItem& item = talentBtn[i];
        item.SetActive(talent != nullptr);
        if (!talent) continue;
        const int level = SeasonTalents::LevelOf(Learned(), talent->ID);
        item.Root()->GetComponent<Widget>()->SetSprite(
            level > 0 ? "NewCharacterNotification/talentNewIconBar"
                      : "NewCharacterNotification/talentNewIconBar_dark");
        item.flower->SetSprite(talent->SpritePath);
        item.flower->alpha = level > 0 ? 1 : 0.5f;
        item.numText->text = Text("{0}/{1}", level, talent->Level);
        for (int number : talent->LineNum) {
            if (number >= 1 && number <= line.Count()) line[number - 1].alpha = level > 0 ? lit : dark;
        }
    }
}

// --- The chosen talent

void SeasonTalentNotification::Select(int index) {
    chosen = index;
    for (int i = 0; i < talentBtn.Count(); i++) talentBtn[i].select->SetActive(i == index);
    ShowChosen();
    if (talentRight->Owner()->IsActive()) return;
    constexpr float away = 480, seconds = 0.3f;
    talentRight->SetActive(true);
    talentRight->anchoredPosition = homeOfRight + Vector2{away, 0};
    Animate::Move(*talentRight.Object(), homeOfRight, seconds);
}

void SeasonTalentNotification::CloseRight() {
    talentRight->SetActive(false);
    for (int i = 0; i < talentBtn.Count(); i++) talentBtn[i].select->SetActive(false);
}

void SeasonTalentNotification::ShowChosen() {
    const SeasonTalentConfigRow* talent = Chosen();
    if (!talent) return;
    const int level = SeasonTalents::LevelOf(Learned(), talent->ID);
    const auto& texts = talent->Introduce_TxLocalize;
    const auto place = static_cast<size_t>(std::max(level, 1) - 1);
    talentIcon->SetSprite(talent->SpritePath);
    talentNameText->text =
        Text("{0}·{1}/{2}", talent->Translate(talent->Name_TxLocalize), level, talent->Level);
    introduceText->text = place < texts.size() ? talent->Translate(texts[place]) : "";

    std::string reason;
    const bool canGrow = SeasonTalents::CanLevelUp(*talent, Learned(), reason) == TalentUtil::LevelUp::Can;
    tipsText->text = reason;
    tipsText->SetActive(!canGrow);
    for (Widget* widget : std::initializer_list<Widget*>{upBtn.Get(), allUpBtn.Get(), costText.Get()})
        widget->SetActive(canGrow);
    if (canGrow) ShowLevelUp(*talent, level);
}

void SeasonTalentNotification::ShowLevelUp(const SeasonTalentConfigRow& talent, int level) {
    constexpr const char* costs[] = {"低级节点升级消耗", "中级节点升级消耗", "高级节点升级消耗"};
    const int cost = talent.TalentCostNum;
    UIUtils::OutlinePrice(*upText);
    UIUtils::OutlinePrice(*allUpText);
    upText->text = CostText("升一级", overview.talentNum, cost);
    allUpText->text = CostText("升满级", overview.talentNum, cost * (talent.Level - level));
    if (talent.TalentType >= 1 && talent.TalentType <= 3)
        costText->text = Utils::FormatTerm(costs[talent.TalentType - 1], cost);
}

}  // namespace vobrk
