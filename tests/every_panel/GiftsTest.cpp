#include "engine/ui/Canvas.h"
#include "game/config/GoodsType.h"
#include "game/config/tables/GiftPacks.h"
#include "game/config/tables/Profile.h"
#include "game/panels/gifts/BenefitSubPanel.h"
#include "game/panels/gifts/CommonGiftPackNotification.h"
#include "game/panels/gifts/MonthCardNotification.h"
#include "game/panels/gifts/NewChainGiftPackNotification.h"
#include "game/panels/gifts/NewFirstRechargeLoginPushNotification.h"
#include "game/panels/gifts/NewGiftPackInfoNotification.h"
#include "game/panels/gifts/NewGiftPackLoginPushNotification.h"
#include "game/panels/gifts/NewGiftPackNotification.h"
#include "game/panels/gifts/NewGiftSubNotification.h"
#include "game/panels/gifts/RecommendGiftNotification.h"
#include "game/panels/gifts/RecommendSingleGiftNotification.h"
#include "game/panels/gifts/RecommendSubPanel.h"
#include "game/panels/shop/ExplicitSubPanel.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/ui/marks/RedDotManager.h"
#include "service/kit/Packs.h"
#include "tests/Ids.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;

namespace {

class GiftsTest : public ServedTest {
protected:
    void SetUp() override {
        ServedTest::SetUp();
        Enter();
    }
    void Rank(int rank) {
        service.profiles.Change(Uid(), [&](S2C_Login& profile) { profile.hunterLevel = rank; });
        LogInAgain();
        Send(C2S_RecommendGift());
        hand.Wait(0.2);
    }
    void LogInAgain() {
        service.SendAccount(*service.FindSession(Uid()), ApiMessage::Success);
        hand.Wait(0.2);
    }
    void PassDays(int days) {
        for (const char* panel : {"NewGiftPackNotification", "NewFirstRechargeLoginPushNotification"})
            UIPanelManager::HidePanel(panel);
        hand.Wait(0.5);
        Clock::Advance(days * daySeconds);
        LogInAgain();
    }
    template <class Page>
    Page& OpenPage(int page, int second = 0, int third = 0) {
        return *Open<NewGiftPackNotification>(page, second, third).pages.template Get<Page>(page);
    }
    void Buy(PackButton& button) {
        Press(button);
        Agree();
        CloseRewards();
    }
};

TEST_F(GiftsTest, FreePacksAreTakenAndTheNextLinkOfAChainOpens) {
    Rank(5);
    Give(voucher, 5);
    auto& page = OpenPage<BenefitSubPanel>(NewGiftPackNotification::Packs);
    hand.Look("benefits");
    for (int i = 0; i < 4; i++) {  // one more than there are
        for (int press = 0; press < 2; press++) hand.Press(*page.pack[0].buyBtn.Get());
        hand.Wait(0.5);
        CloseRewards();
    }
    EXPECT_EQ(Balance(crystal), 6);
    EXPECT_THAT(user->playerHeadArray, testing::Contains("10001"));
    EXPECT_FALSE((*RedDotCondition::Find("GiftPackFree"))());
    hand.Look("benefits-taken");

    OpenPage<BenefitSubPanel>(NewGiftPackNotification::Packs, 2);
    EXPECT_TRUE(page.pack[1].lockImage->Owner()->IsActive());
    hand.Look("chain");
    Buy(*page.pack[0].buyBtn);
    EXPECT_FALSE(page.pack[0].lockImage->Owner()->IsActive());
    Press(*page.pack[0].checkBtn);
    auto& details = *UIPanelManager::GetPanel<NewGiftPackInfoNotification>();
    hand.Look("details");
    Buy(*details.pack->buyBtn);
    EXPECT_FALSE(details.IsShow());
    EXPECT_THAT(user->TrailEffectArray, testing::Contains("PlayerTrailParticle_1"));
    EXPECT_EQ(Balance(voucher), 2);
    PassDays(7);
    Send(C2S_RecommendGift());
    OpenPage<BenefitSubPanel>(NewGiftPackNotification::Packs, 2);
    EXPECT_TRUE(page.noneText->Owner()->IsActive());
    hand.Look("chain-over");
}

TEST_F(GiftsTest, WhatWasBoughtIsShownEvenIfTheAnswerWasLost) {
    Give(voucher, 5);
    auto& page = OpenPage<BenefitSubPanel>(NewGiftPackNotification::Packs, 4);
    Press(*page.crystalPage->item[0].buyBtn->Root()->GetComponent<Widget>());
    PressAndLoseLine(*UIPanelManager::GetPanel<ConfirmNotification>()->confirmBtn);
    EXPECT_EQ(Balance(crystal), 20);
    const auto* won = UIPanelManager::GetPanel("NewOpenGetItemsNotification");
    EXPECT_TRUE(won && won->IsShow());
    EXPECT_EQ(int{user->crystal}, 20);
}

TEST_F(GiftsTest, WhatIsPressedTwiceIsBoughtOnce) {
    Give(voucher, 5);
    auto& page = OpenPage<BenefitSubPanel>(NewGiftPackNotification::Packs, 4);
    hand.Look("crystals");
    const Widget& button = *page.crystalPage->item[0].buyBtn->Root()->GetComponent<Widget>();
    hand.Press(button);
    hand.Press(button);
    hand.Wait(0.5);
    const Widget& agree = *UIPanelManager::GetPanel<ConfirmNotification>()->confirmBtn;
    hand.Press(agree);
    hand.Press(agree);
    hand.Press(button);
    hand.Wait(0.5);
    CloseRewards();
    EXPECT_EQ(Balance(crystal), 20);
    EXPECT_EQ(Balance(voucher), 4);
}

TEST_F(GiftsTest, WhatAnotherDeviceBoughtIsSoldOut) {
    Give(voucher, 5);
    auto& page = OpenPage<BenefitSubPanel>(NewGiftPackNotification::Packs, 1);
    const std::string head = page.pack[1].giftNameText->text;  // changes each day
    const auto& packs = GiftpackConfig::Instance->rowList();
    const auto row =
        std::ranges::find(packs, head, [](auto& pack) { return pack.Translate(pack.Name_TxLocalize); });
    service.Step([&] { Packs::BuyWithVouchers(service, Uid(), row->ID, 1); });
    Press(*page.pack[1].buyBtn);
    Agree();
    EXPECT_EQ(Balance(voucher), 4);
    EXPECT_EQ(page.pack[1].giftNameText->text, head);
    EXPECT_EQ(page.pack[1].buyBtn->costNumText->text, "已售罄");

    auto& cards = OpenPage<MonthCardNotification>(NewGiftPackNotification::Cards);
    service.Step([&] { Packs::BuyWithVouchers(service, Uid(), 1000013, 1); });
    Press(*cards.weekCard->buyBtn);
    Agree();
    EXPECT_EQ(Balance(voucher), 3);
    EXPECT_EQ(cards.weekCard->buyBtn->costNumText->text, "2");
}

TEST_F(GiftsTest, ASlotShowsAnotherPackForCrystals) {
    Give(crystal, 5);
    auto& page = OpenPage<BenefitSubPanel>(NewGiftPackNotification::Packs, 1);
    hand.Look("yourself");
    const std::string before = page.pack[1].giftNameText->text;
    Press(*page.pack[1].refreshBtn);
    Agree();
    EXPECT_NE(page.pack[1].giftNameText->text, before);
    EXPECT_EQ(user->crystal, 0);
    Press(*page.pack[1].refreshBtn);  // too little
    EXPECT_EQ(Balance(crystal), 0);
}

TEST_F(GiftsTest, OnlyAVideoThatWasStartedHerePaysForAPack) {
    LoadRows<GiftPackRefreshConfig>({{{"ID", "11"},
                                      {"RefreshType", "1;1;1"},
                                      {"RefreshExpendNum", "0;0;0"},
                                      {"RefreshGiftList", "1000001"}}});
    LogInAgain();
    auto& page = OpenPage<BenefitSubPanel>(NewGiftPackNotification::Packs);
    EventDispatcher::Instance().Dispatcher(EventName::GameEvent::OnWatchSucces);  // a video in another panel
    hand.Wait(0.5);
    EXPECT_EQ(Balance(crystal), 0);
    Press(*page.pack[0].videoBtn);
    EXPECT_EQ(Balance(crystal), 2);
}

TEST_F(GiftsTest, TheFlipCardsHaveAPageOfPacks) {
    S2C_ActivityFlipCardInfo info;
    info.rtCode = ApiMessage::Success;
    for (int left : {0, 1}) {
        S2C_GiftPackData& pack = info.giftpackData.emplace_back();
        pack.gifpackID = left ? 1000048 : 1000023;
        pack.totalbuyNum = 1;
        pack.lavebuyNum = left;
        pack.LaveTime = 3'600'000;
    }
    SceneObject* object = World::Instantiate("^^CommonGiftPackNotification.prefab", Canvas::Master().Owner());
    auto& page = *object->GetComponent<CommonGiftPackNotification>();
    page.Show();
    hand.Wait(0.5);
    Receive(info);  // after the service's own messages about today
    hand.Wait(0.5);
    hand.Look("event-packs");
    EXPECT_EQ(page.pack[0].giftNameText->text, "花瓣礼包");
    EXPECT_EQ(page.pack[1].buyBtn->costNumText->text, "已售罄");
}

TEST_F(GiftsTest, AMonthCardOpensABoxEachDay) {
    Give(voucher, 10);
    auto& page = OpenPage<MonthCardNotification>(NewGiftPackNotification::Cards);
    hand.Look("month-card");
    EXPECT_EQ(page.weekCard->buyBtn->costNumText->text, "1");
    Buy(*page.weekCard->buyBtn);
    EXPECT_EQ(page.weekCard->buyBtn->costNumText->text, "2");
    EXPECT_EQ(page.TimeText->text, "还剩7天");
    for (int day = 1; day <= 2; day++) {
        for (int press = 0; press < 2; press++) hand.Press(*page.getBtn);
        hand.Wait(0.5);
        CloseRewards();
        EXPECT_EQ(Balance(crystal), 10 + 5 * day);
        hand.Look("month-card-taken");
        PassDays(1);
        OpenPage<MonthCardNotification>(NewGiftPackNotification::Cards);
    }
}

TEST_F(GiftsTest, TheFirstPurchaseBringsAGiftOnEachOfThreeDays) {
    Give(voucher, 10);
    auto& panel = Open<NewFirstRechargeLoginPushNotification>();
    hand.Look("first-purchase");
    Press(panel.toggle[1]);
    EXPECT_FALSE(panel.buyBtn.Object()->IsActive());
    Press(panel.toggle[0]);
    Buy(*panel.buyBtn);
    EXPECT_FALSE(panel.buyBtn.Object()->IsActive());
    for (int day = 1; day <= 3; day++) {
        Press(*panel.getBtn);
        CloseRewards();
        EXPECT_FALSE(panel.getBtn->Owner()->IsActive());
        EXPECT_EQ(panel.tipTxt->Owner()->IsActive(), day < 3);
        hand.Look("first-purchase-" + std::to_string(day));
        PassDays(1);
        Open<NewFirstRechargeLoginPushNotification>();
    }
    EXPECT_EQ(Balance(crystal), 20 + 10);  // the others are looks
    Press(*panel.rewardBtn);
    hand.Look("days-with-purchases");
    Press(*panel.rewardView->day[0].rewardBtn);
    CloseRewards();
    EXPECT_EQ(Balance(crystal), 33);
    EXPECT_TRUE(panel.rewardView->day[2].hasReward->Owner()->IsActive());
}

TEST_F(GiftsTest, AGiftArrivesEvenIfThePanelIsClosedBeforeTheAnswer) {
    Give(voucher, 10);
    auto& panel = Open<NewFirstRechargeLoginPushNotification>();
    Buy(*panel.buyBtn);
    Press(*panel.getBtn);
    PassDays(1);
    Open<NewFirstRechargeLoginPushNotification>();
    server->lateFrames = 30;
    hand.Press(*panel.getBtn);
    panel.Hide();
    hand.Wait(2);
    EXPECT_THAT(user->playerHeadArray, testing::Contains("10003"));
}

TEST_F(GiftsTest, WhatIsBoughtInItsDetailsIsSoldOutBehindThem) {
    Rank(5);
    Give(voucher, 10);
    auto buyInDetail = [this](const Widget& look) {
        Press(look);
        Buy(*UIPanelManager::GetPanel<NewGiftPackInfoNotification>()->pack->buyBtn);
    };
    auto& packs = Open<NewGiftSubNotification>();
    buyInDetail(*packs.pack[0].checkBtn);
    EXPECT_EQ(packs.pack[0].buyBtn->costNumText->text, "已售罄");
}

TEST_F(GiftsTest, WhatWasBoughtAsTheConnectionBrokeIsntForSaleAnyMore) {
    Rank(12);
    Give(voucher, 20);
    UIPanelManager::HidePanel("NewChainGiftPackNotification");
    hand.Wait(0.5);
    auto buyInVain = [this](BaseUIPanel& panel, PackButton& button) {
        Press(button);
        PressAndLoseLine(*UIPanelManager::GetPanel<ConfirmNotification>()->confirmBtn);
        QuillonNetwork::Deliver(&QlnBehaviour::OnConnectedToQuillon);
        hand.Wait(1);
        const std::string seen = Ui::Dump();
        panel.Hide();
        hand.Wait(0.5);
        return seen;
    };
    auto& ranks = Open<NewGiftSubNotification>();
    EXPECT_THAT(buyInVain(ranks, *ranks.pack[0].buyBtn), testing::HasSubstr("已售罄"));
    auto& one = Open<RecommendSingleGiftNotification>();
    EXPECT_THAT(buyInVain(one, *one.buyBtn), testing::HasSubstr("已售罄"));
    auto& chain = Open<NewChainGiftPackNotification>();
    EXPECT_THAT(buyInVain(chain, *chain.giftItem[0].buyBtn), testing::HasSubstr("已售罄"));
    auto& row = Open<RecommendGiftNotification>();
    buyInVain(row, *row.giftSlotItem[0].buyBtn);
    EXPECT_FALSE(row.giftSlotItem[0].buyBtn.Object()->IsActiveSelf());
}

TEST_F(GiftsTest, OffersAreTakenOneAfterTheOtherUntilTheyEnd) {
    Rank(12);
    Give(voucher, 20);
    EXPECT_TRUE(UIPanelManager::GetPanel<NewChainGiftPackNotification>()->IsShow());  // new with this rank
    UIPanelManager::HidePanel("NewChainGiftPackNotification");
    Rank(12);
    EXPECT_FALSE(UIPanelManager::GetPanel<NewChainGiftPackNotification>()->IsShow());
    auto& row = Open<RecommendGiftNotification>();
    hand.Look("offer-in-order");
    Press(*row.giftSlotItem[1].lockImg);
    Buy(*row.giftSlotItem[0].buyBtn);
    EXPECT_FALSE(row.giftSlotItem[0].buyBtn.Object()->IsActive());
    EXPECT_FALSE(row.giftSlotItem[1].lockImg->Owner()->IsActive());
    hand.Look("offer-in-order-later");
    row.Hide();

    auto& chain = Open<NewChainGiftPackNotification>();
    hand.Look("offer-chain");
    Press(*chain.giftItem[0].getFreeRewardBtn);
    CloseRewards();
    EXPECT_FALSE(chain.giftItem[0].getFreeRewardBtn->Owner()->IsActive());
    Buy(*chain.giftItem[0].buyBtn);
    EXPECT_EQ(Balance(crystal), 10);
    hand.Look("offer-chain-later");
    Buy(*chain.giftItem[0].buyBtn);  // the second one, with the gift beside it
    EXPECT_EQ(Balance(crystal), 10 + 10);
    EXPECT_FALSE(chain.giftItem[2].getFreeRewardBtn->Owner()->IsActive());
    chain.Hide();

    auto& one = Open<RecommendSingleGiftNotification>();
    hand.Look("offer-single");
    PassDays(7);
    hand.Wait(2);
    EXPECT_FALSE(one.IsShow());
    EXPECT_EQ(Balance(voucher), 16);
}

TEST_F(GiftsTest, LooksOpenAtTheWantedKind) {
    LoadRows<PlayerEmojiConfig>({{{"ID", "Wave"}, {"SpritePath", "Signs/star"}, {"IsExplicitShow", "1"}}});
    auto& page = OpenPage<ExplicitSubPanel>(NewGiftPackNotification::Looks, ExplicitSubPanel::Emoji);
    hand.Look("looks");
    EXPECT_EQ(page.item.Count(), 1);
    OpenPage<ExplicitSubPanel>(NewGiftPackNotification::Looks, ExplicitSubPanel::Skin, 3);
    hand.Look("looks-skins");
    EXPECT_EQ(page.item.Count(), 1);
}

TEST_F(GiftsTest, PacksMarkOwnedLooks) {
    constexpr int withTrail = 1000048;
    auto says = [&](const char* text) {
        Open<NewGiftPackNotification>(1, 3, int{withTrail});
        const bool isThere = Ui::Dump().find(text) != std::string::npos;
        hand.Look("pack-owned");
        return isThere;
    };
    EXPECT_FALSE(says("已拥有"));
    Give(static_cast<int>(GoodsType::TrailEffect), 1, "PlayerTrailParticle_2");
    server->Return();
    hand.Wait(0.2);
    EXPECT_TRUE(says("已拥有"));
}

TEST_F(GiftsTest, PostersAreShownOneAfterAnother) {
    Rank(5);
    PassDays(3);
    ASSERT_THAT(user->loginPosterArray, testing::ElementsAre("Gift1", "Gift8", "NamePost"));
    auto& panel = Open<NewGiftPackLoginPushNotification>("Gift1", 0);
    auto& first = *UIPanelManager::GetPanel<NewFirstRechargeLoginPushNotification>();
    EXPECT_TRUE(first.IsShow());
    Press(*first.checkIconBar);
    UIPanelManager::HidePanel("NewFirstRechargeLoginPushNotification");
    panel.Hide();
    hand.Wait(0.5);
    Open<NewGiftPackLoginPushNotification>("Gift1", 0);
    EXPECT_FALSE(first.IsShow()) << "not again today";
    hand.Look("poster");
    Press(*panel.closeBtn);
    hand.Look("poster-sells");
    EXPECT_TRUE(panel.buyBtn.Object()->IsActive());
    Press(*panel.closeBtn);
    EXPECT_FALSE(panel.IsShow());

    auto& page = OpenPage<RecommendSubPanel>(NewGiftPackNotification::Recommended);
    hand.Look("recommended");
    EXPECT_EQ(page.item.Count(), 4);
    Press(*page.entry[1].Root()->GetComponent<Widget>());
    hand.Look("rank-packs");
    EXPECT_EQ(UIPanelManager::GetPanel<NewGiftSubNotification>()->pack.Count(), 2);
}

}  // namespace
