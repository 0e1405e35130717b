/*
 * Fills two lists of the recommendations page. ShowEntries draws a button for each way to another
 * panel, which Ways() collects from fixed packs and the current offers. ShowPosters draws a card
 * for each usable login poster and one more for the fixed packs. The two are refreshed apart from
 * each other: new offers change the entries, and a payment changes the cards.
 */
#include "game/panels/gifts/RecommendSubPanel.h"

#include "engine/base/Kinds.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/Funds.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/panels/gifts/AccountPacks.h"
#include "game/panels/gifts/Posters.h"
#include "game/panels/kit/GiftPack.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/marks/RedDot.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<RecommendSubPanel> registered;

using Utils::GetTranslationSafely;

// Stands among the poster keys in ShowPosters, so it must differ from every key of
// LogInPosterConfig.
constexpr const char* fixedPacks = "FixedPacks";

struct Way {
    std::string icon, name;
    // Has to point to a literal, because the click handler keeps the pointer after the list of
    // ways is gone.
    const char* panel;
    const char* mark = "";
};

std::vector<Way> Ways() {
    std::vector<Way> ways{{"Signs/gift", GetTranslationSafely("首充礼包"),
                           "NewFirstRechargeLoginPushNotification", "LobbyUI_FirstRecharge"}};
    if (UserDataManager::Instance()->hunterLevel >= 2)
        ways.push_back({"Signs/upgrade", GetTranslationSafely("成长礼包"), "NewGiftSubNotification"});
    // This array and the next are read at kind - 1, so InOrder has to be 1, One 2 and Chain 3.
    constexpr const char* panels[] = {"RecommendGiftNotification", "RecommendSingleGiftNotification",
                                      "NewChainGiftPackNotification"};
    constexpr const char* marks[] = {"LobbyUI_RecommendGift1", "", "LobbyUI_RecommendGift3"};
    for (int kind : {AccountPacks::InOrder, AccountPacks::One, AccountPacks::Chain}) {
        const auto offers = AccountPacks::OffersNow(kind);
        if (offers.empty()) continue;
        // Several offers of one kind share a single button, which takes its icon and name from the
        // first of them.
        const auto& row = *offers[0].row;
        ways.push_back(
            {row.IconPath, row.Translate(row.IconName_TxLocalize), panels[kind - 1], marks[kind - 1]});
    }
    return ways;
}

}  // namespace

void RecommendSubPanel::Awake() {
    BaseSubPanel::Awake();
    AddListener(EventName::UserDataEvent::OnRecommendGift, On(this, &RecommendSubPanel::ShowEntries));
    OnReply<S2C_PaymentSuccessful>([this](const S2C_PaymentSuccessful&) { ShowPosters(); });
}

void RecommendSubPanel::OnShow() {
    BaseSubPanel::OnShow();
    ShowEntries();
    ShowPosters();
}

void RecommendSubPanel::ShowEntries() {
    entry.Fill(Ways(), [](Entry& one, const Way& way, int) {
        one.iconImg->SetSprite(way.icon);
        one.nameText->text = way.name;
        one.SetClick([panel = way.panel] { UIPanelManager::ShowPanel(panel); });
        auto* mark = one.Root()->GetComponent<RedDot>();
        // The entries are filled again whenever the offers change, so a row may already carry its
        // mark from an earlier time.
        if (!mark) mark = one.Root()->AddComponent<RedDot>();
        mark->redDotImage = one.redImg.Object();
        mark->SetNode(way.mark, false, true);
    });
}

void RecommendSubPanel::ShowPosters() {
    std::vector<std::string> posters;
    for (const std::string& poster : UserDataManager::Instance()->loginPosterArray) {
        const auto* row = LogInPosterConfig::Instance->TryGet(poster);
        // A poster with a giftPackID below 1 is tied to no pack and stays. Any other needs its
        // pack among the account's packs: with an id of 12 it is left out unless Find(12) returns
        // something.
        if (row && (row->giftPackID < 1 || AccountPacks::Find(row->giftPackID))) posters.push_back(poster);
    }
    // Added last and without a condition, so the list has at least this card.
    posters.push_back(fixedPacks);
    item.Fill(posters, [this](RecomItem& card, const std::string& poster, int) {
        poster == fixedPacks ? ShowFixedPacks(card) : ShowPoster(card, poster);
    });
}

void RecommendSubPanel::ShowFixedPacks(RecomItem& card) {
    // Being static, it can be used in the click handler below without a capture.
    static constexpr int pack = 1000048;
    card.NameText->text = GetTranslationSafely("FixedPacks3");
    card.tipsText->text = GetTranslationSafely("FixedPacks2");
    card.giftPackNameTxt->text = GetTranslationSafely("FixedPacks1");
    card.GiftPackBg->SetSprite("Views/hills");
    // A card may have shown a poster before, so the parts that aren't needed have to be switched
    // off here.
    card.discount->SetActive(false);
    card.CheckBtn->SetActive(false);
    card.buyBtn->SetActive(false);
    card.goBtn->SetActive(true);
    card.goBtn->SetClick([] { UIPanelManager::ShowPanel("NewGiftPackNotification", 1, 3, pack); });
}

void RecommendSubPanel::ShowPoster(RecomItem& card, const std::string& poster) {
    const auto& row = *LogInPosterConfig::Instance->Get(poster);
    auto translate = [&](const std::string& term) { return term.empty() ? "" : row.Translate(term); };
    card.NameText->text = translate(row.titleName_TxLocalize);
    card.tipsText->text = translate(row.tips_TxLocalize);
    card.giftPackNameTxt->text = translate(row.Name_TxLocalize);
    card.GiftPackBg->SetSprite(row.posterBG);
    card.discount->SetActive(!row.Discount_TxLocalize.empty());
    card.discountTxt->text = row.Discount_TxLocalize + "%";

    const S2C_GiftPackData* pack = AccountPacks::Find(row.giftPackID);
    // A poster either sells or leads, so buyBtn and goBtn are never on together. If it does
    // neither, because a selling poster has no pack, both stay off.
    const bool isSold = pack && !Posters::Leads(poster);
    card.buyBtn->SetActive(isSold);
    card.CheckBtn->SetActive(isSold);
    card.goBtn->SetActive(Posters::Leads(poster));
    card.goBtn->SetClick([poster] { Posters::Follow(poster); });
    if (!isSold) return;
    card.buyBtn->Show(pack->gifpackID, IsLeft(*pack));
    // Copies the pack, so a later click doesn't depend on the pointer into the account's data.
    card.CheckBtn->SetClick(
        [pack = *pack] { UIPanelManager::ShowPanel("NewGiftPackInfoNotification", pack); });
}

}  // namespace vobrk
