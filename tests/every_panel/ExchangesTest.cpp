#include "engine/ui/Canvas.h"
#include "game/config/tables/Effects.h"
#include "game/config/tables/Profile.h"
#include "game/panels/shop/ActiveExchangeSubPanel.h"
#include "game/panels/shop/ActivityInfoNotification.h"
#include "game/panels/shop/AnniversaryRewardNotification.h"
#include "game/panels/shop/ExplicitSubPanel.h"
#include "service/kit/Calendar.h"
#include "tests/Ids.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;

namespace {

constexpr int coin = 2096;

// Opens the pages without the hub around them.
class ExchangesTest : public ServedTest {
protected:
    void SetUp() override {
        ServedTest::SetUp();
        Enter();
    }
    template <class Page>
    Page& Open(const char* layout) {
        SceneObject* object = World::Instantiate(layout, Canvas::Master().Owner());
        auto& page = *object->GetComponent<Page>();
        page.Show();
        hand.Wait(0.5);
        return page;
    }
};

TEST_F(ExchangesTest, AnEventsWaresAreFewAndCostItsMoney) {
    Give(coin, 100);
    auto& page = Open<ActivityInfoNotification>("^^ActivityInfoNotification.prefab");
    page.ShowActivity(14);
    hand.Wait(0.5);
    hand.Look("event");
    for (const char* left : {"本周还剩2次", "本周还剩1次", "本周还剩0次"}) {
        Press(*page.exchangeItem[0].buyBtn);
        Agree();
        CloseRewards();
        EXPECT_EQ(page.exchangeItem[0].leftTxt->text, left);
    }
    EXPECT_FALSE(hand.Press(*page.exchangeItem[0].buyBtn));
    EXPECT_EQ(Balance(scroll), 3);
    EXPECT_EQ(user->materialDic[coin], 40);

    // Another event is shown before the player has agreed.
    Press(*page.exchangeItem[1].buyBtn);
    page.ShowActivity(82);
    Agree();
    EXPECT_EQ(Balance(coin), 40);
    page.ShowActivity(121);  // not for this rank
    hand.Wait(0.5);
    EXPECT_TRUE(page.noneText->Owner()->IsActive());
    hand.Look("event-over");
}

TEST_F(ExchangesTest, LooksAreOfferedUntilTheyAreOwned) {
    LoadRows<PlayerEmojiConfig>({{{"ID", "Wave"},
                                  {"SpritePath", "Signs/star"},
                                  {"IsExplicitShow", "1"},
                                  {"ExplicitMoneyType", "4"},
                                  {"ExplicitMoneyNum", "40"}},
                                 {{"ID", "Smile"},
                                  {"SpritePath", "Signs/heart"},
                                  {"IsExplicitShow", "1"},
                                  {"ExplicitMoneyType", "4"},
                                  {"ExplicitMoneyNum", "30"}}});
    Give(crystal, 1460);
    Give(8, 1, "Old");
    user->GetRole("Old")->roleLevel = 0;
    auto& page = Open<ExplicitSubPanel>("^^ExplicitSubPanel.prefab");
    hand.Look("skins");
    ASSERT_EQ(page.heroTab.Count(), 3) << "one for all heroes, and one for each of two";
    Press(page.heroTab[1]);
    Press(*page.item[0].buyBtn);
    Agree();
    CloseRewards();
    EXPECT_EQ(Balance(crystal), 60);
    EXPECT_FALSE(page.item[0].loader->Owner()->IsActive());

    Press(page.kindTab[ExplicitSubPanel::Emoji]);
    Press(*page.item[0].buyBtn);
    Agree();
    CloseRewards();
    hand.Look("emojis");
    EXPECT_EQ(page.item[0].buyNumTxt->text, "30");  // owned ones move to the end
    Press(*page.item[1].buyBtn);
    EXPECT_EQ(Balance(crystal), 20);
}

TEST_F(ExchangesTest, SpareMaterialsAreTraded) {
    Give(iron, 30);
    auto& page = Open<ActiveExchangeSubPanel>("^^ActiveExchangeSubPanel.prefab");
    hand.Look("trade");
    Press(*page.itemClass[0].exchangeBtn);
    Agree();
    CloseRewards();
    EXPECT_EQ(page.itemClass[0].goods1->ownedText->text, "拥有10个");
    EXPECT_EQ(page.itemClass[0].goods2->ownedText->text, "拥有10个");
    Press(*page.itemClass[0].exchangeBtn);  // too few
    EXPECT_EQ(Balance(iron), 10);
}

TEST_F(ExchangesTest, PrizesOfTheAnniversaryAreTradedForCandy) {
    constexpr int candy = 1243;
    Give(candy, 30);
    while (!Calendar::Find(service, Uid(), "11")) Clock::Advance(86'400);
    auto& panel = ServedTest::Open<AnniversaryRewardNotification>();
    hand.Look("prizes");
    Press(*panel.exchangeBtn);
    Agree();
    CloseRewards();
    EXPECT_EQ(Balance(candy), 5);
    EXPECT_EQ(panel.crystalText->text, "周年糖果 5");
    EXPECT_EQ(panel.stateText->text, "该奖品到达获取上限");
    hand.Look("prizes-later");
    Press(*panel.column[1].rewardItem[0].btn);
    EXPECT_EQ(panel.stateText->text, "该奖品不可兑换");
}

}  // namespace
