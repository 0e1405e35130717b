#include <cmath>
#include <numbers>

#include "game/account/money/Money.h"
#include "game/core/TextUtils.h"
#include "game/panels/heroes/NewCharacterNotification.h"
#include "game/panels/heroes/TalentPlaces.h"
#include "game/run/loadouts/TalentUtil.h"

// Draws the page of talents.
namespace vobrk {

namespace {

constexpr float size = 60;
constexpr Color pending{1, 0.88f, 0.35f}, plain{0.91f, 0.93f, 0.96f};

// What the talent does at this level, and at the next one.
std::string WhatItDoes(const TalentConfig::Row& talent, int level) {
    std::string text;
    const auto& levels = talent.Introduce_TxLocalize;
    for (int i = std::max(level, 1); i <= std::min(level + 1, static_cast<int>(levels.size())); i++) {
        const std::string one = talent.Translate(levels[static_cast<size_t>(i) - 1]);
        text += i <= std::max(level, 1) ? one
                                        : "\n<color=#9CF070>" + Utils::FormatTerm("下一级", one) + "</color>";
    }
    return text;
}

}  // namespace

void TalentSubPanel::UpdateView() {
    fillBtn->SetActive(HeroScreen().isEditor);
    if (hero.myTalentPageDataList.empty()) return;
    ShowPages();
    ShowTree();
    ShowWays();
    ShowChosen();
    ShowPrice();
}

void TalentSubPanel::ShowPages() {
    pageBtn.Fill(hero.myTalentPageDataList, [&](PageItem& item, const auto& page, int index) {
        const bool isOpen = IsOpen(index);
        item.HighLightImage->SetActive(index == curPageIndex);
        item.flower->SetSprite(isOpen ? page->row->TalentSpritePath.at(1) : "Signs/lock");
        item.nameText->text = page->row->Translate(page->row->Name_TxLocalize);
        item.numText->text = Utils::FormatTerm("已投入", page->GetTotalLevel());
        item.Hook->SetActive(page->isWear && isOpen);
        item.wearText->text = Utils::GetTranslationSafely(!isOpen        ? "未开启"
                                                          : page->isWear ? "使用中"
                                                                         : "点按使用");
        item.SetClick([this, index] { OnTalentPageBtnClick(index); });
        item.WearBtn->SetClick([this, index] { OnWearBtnClick(index); });
    });
}

void TalentSubPanel::ShowTree() {
    const TalentPageConfigRow& row = *Page().row;
    const auto& places = talentPlaces.at(row.ID);
    talentpagename->text = row.Translate(row.Name_TxLocalize);
    talentBtn.Fill(row.TalentID, [&](TalentItem& item, int id, int index) {
        const TalentConfig::Row& talent = *TalentConfig::Instance->Get(id);
        const int level = Page().GetLevel(id);
        const auto place = places.at(static_cast<size_t>(index));
        Widget& button = *item.Root()->GetComponent<Widget>();
        button.SetRect(static_cast<float>(place.x), static_cast<float>(place.y), size, size);
        button.SetSprite(level > 0 || CanAdd(index) ? "NewCharacterNotification/talentNewIconBar"
                                                    : "NewCharacterNotification/talentNewIconBar_dark");
        item.flower->SetSprite(talent.SpritePath);
        item.flower->alpha = level > 0 ? 1 : CanAdd(index) ? 0.8f : 0.35f;
        item.numText->text = Text("{0}/{1}", level, talent.Level);
        item.numText->textColor = level > Learned(id) ? pending : plain;
        item.effect->SetActive(false);
        item.SetClick([this, index] { OnTalentItemBtnClick(index); });
    });
    const auto chosen = places.at(static_cast<size_t>(curTalentIndex));
    constexpr float around = 12;
    onclicktalentlight->SetRect(static_cast<float>(chosen.x) - around, static_cast<float>(chosen.y) - around,
                                size + 2 * around, size + 2 * around);
}

// The lines between talents. A line is bright once the talent at its start has a point, even one that
// isn't confirmed yet.
void TalentSubPanel::ShowWays() {
    const std::vector<int>& ids = Page().row->TalentID;
    const auto& places = talentPlaces.at(Page().row->ID);
    std::vector<std::pair<size_t, size_t>> ways;
    for (size_t to = 0; to < ids.size(); to++) {
        for (int need : TalentConfig::Instance->Get(ids[to])->NeedTalent)
            ways.emplace_back(std::ranges::find(ids, need) - ids.begin(), to);
    }
    way.Fill(ways, [&](Way& item, auto& ends, int) {
        const auto from = places.at(ends.first), to = places.at(ends.second);
        const float x = static_cast<float>(to.x - from.x), y = static_cast<float>(to.y - from.y);
        const float length = std::hypot(x, y);
        constexpr float width = 5;
        Widget& line = *item.Root()->GetComponent<Widget>();
        line.SetRect(static_cast<float>(from.x + to.x) / 2 + size / 2 - length / 2,
                     static_cast<float>(from.y + to.y) / 2 + size / 2 - width / 2, length, width);
        item.Root()->localRotation = -std::atan2(y, x) * 180 / std::numbers::pi_v<float>;
        line.alpha = Page().GetLevel(ids[ends.first]) > 0 ? 1 : 0.3f;
    });
}

void TalentSubPanel::ShowChosen() {
    const TalentConfig::Row& talent = Talent(curTalentIndex);
    const int level = Page().GetLevel(talent.ID), spent = level - Learned(talent.ID);
    talentIcon->SetSprite(talent.SpritePath);
    talentName->text = talent.Translate(talent.Name_TxLocalize);
    introduceText->text = WhatItDoes(talent, level);
    leveltext->text = spent > 0 ? Text("<color=yellow>{0}</color>/{1}", level, talent.Level)
                                : Text("{0}/{1}", level, talent.Level);
    const bool canAdd = CanAdd(curTalentIndex);
    addBtn->SetActive(canAdd);
    maxBtn->SetActive(canAdd);
    reduceBtn->SetActive(CanReduce(curTalentIndex));
    std::string reason;
    const auto why = TalentUtil::CanLevelUpTalent(talent, hero, curPageIndex, reason);
    unshowTxt->SetActive(!canAdd && spent == 0);
    unshowTxt->text = why == TalentUtil::LevelUp::Can ? Utils::GetTranslationSafely("天赋点已用完") : reason;

    const int total = static_cast<int>(added.size()), left = hero.GetTalentPageCanLevelUpNum(curPageIndex);
    nokText->SetActive(total > 0);
    questionbtn->SetActive(total > 0);
    upgradeBtn->SetActive(total > 0);
    resetBtn->SetActive(total == 0 && Page().GetTotalLevel() > 0);
    nokText->text = Utils::FormatTerm("Config/BaseTxLocalizeConfig/ConsumeTalentDust", total, total + left);
}

void TalentSubPanel::ShowPrice() {
    const int left = hero.GetTalentPageCanLevelUpNum(curPageIndex), level = left + Page().GetTotalLevel();
    talentleveltext->text = Text("{0}/{1}", left, level);
    const auto* price =
        NewTalentLevelConfig::Instance->TryGet(TalentUtil::LevelKey(hero.role, Page().row->Type, level + 1));
    const bool canBuy = price && hero.roleLevel >= 0 && !HeroScreen().isEditor;
    uptalentpageBtn->SetActive(canBuy);
    fullscale->SetActive(!price);
    redDot->SetActive(canBuy && Utils::IsMoneyEnough(price->Moneytype.at(0), price->Config.at(0)));
    if (canBuy)
        uptalentpageBtn->Show(price->Moneytype.at(0), price->Config.at(0),
                              Utils::GetTranslationSafely("获得天赋点"));
}

}  // namespace vobrk
