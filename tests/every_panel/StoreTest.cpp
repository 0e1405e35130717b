#include "game/panels/shop/NewStoreItemInfoNotification.h"
#include "game/panels/shop/NewStoreNotification.h"
#include "service/kit/Periods.h"
#include "tests/Ids.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;

namespace {

class StoreTest : public ServedTest {
protected:
    void SetUp() override {
        ServedTest::SetUp();
        Enter();
        Give(diamond, 1000);
        store = &Open<NewStoreNotification>("MagicShop");
    }
    void AskFor(int slot) {
        Press(*store->showItem[slot].buyBtn);
        Press(*UIPanelManager::GetPanel<NewStoreItemInfoNotification>()->buybtn);
    }
    bool IsSold(int slot) { return store->showItem[slot].overSell->Owner()->IsActive(); }
    NewStoreNotification* store = nullptr;
};

TEST_F(StoreTest, SellsEachWareOnceForThePriceShown) {
    hand.Look("store");
    ASSERT_EQ(store->showItem.Count(), 6);
    Press(*store->showItem[1].buyBtn);
    hand.Look("ware");
    auto* details = UIPanelManager::GetPanel<NewStoreItemInfoNotification>();
    const int before = Balance(diamond), price = std::stoi(details->buybtn->costNumText->text);
    Press(*details->buybtn);
    EXPECT_FALSE(details->IsShow());
    Agree();
    EXPECT_TRUE(IsSold(1));
    EXPECT_EQ(Balance(diamond), before - price);
    EXPECT_EQ(user->diamond, before - price);
    CloseRewards();
    EXPECT_TRUE(hand.Press(*store->showItem[1].buyBtn));
    EXPECT_FALSE(details->IsShow());
    hand.Look("sold");
}

TEST_F(StoreTest, TheGiftOfTheDayClearsItsMark) {
    EXPECT_TRUE(user->IsFreeGoods);
    AskFor(0);
    Agree();
    EXPECT_FALSE(user->IsFreeGoods);
    EXPECT_TRUE(IsSold(0));
}

// The store gets new wares while the question is still open.
TEST_F(StoreTest, NothingElseIsBoughtThanWhatWasAskedFor) {
    AskFor(1);
    const int before = Balance(diamond);
    S2C_ShopList others;
    others.rtCode = ApiMessage::Success;
    others.outsideShopConfig = "MagicShop";
    others.nextRefreshTime = 3'600'000;
    others.shopDataArray.resize(6);
    Receive(others);
    Agree();
    EXPECT_EQ(Balance(diamond), before);
}

TEST_F(StoreTest, WhatAnotherDeviceBoughtIsShownAsSold) {
    AskFor(1);
    service.Step([&] { Periods::SetNumber(service, Uid(), "store MagicShop 1", Periods::Daily, -1); });
    Agree();
    EXPECT_THAT(Ui::Dump(), testing::HasSubstr("购买次数不足"));
    EXPECT_TRUE(IsSold(1));
}

TEST_F(StoreTest, NewGoodsForAPriceAndWithTheMorning) {
    AskFor(1);
    Agree();
    CloseRewards();
    for (const char* left : {"3/3", "2/3", "1/3"}) {
        EXPECT_EQ(store->leftRefreshText->text, left);
        Press(*store->refreshBtn);
        Agree();
        EXPECT_FALSE(IsSold(1));
    }
    EXPECT_FALSE(store->refreshArea->Owner()->IsActive());
    EXPECT_EQ(user->diamond, Balance(diamond));
    Clock::Advance(86'400);
    hand.Wait(1);
    EXPECT_EQ(store->leftRefreshText->text, "3/3");
}

TEST_F(StoreTest, OpensAtTheStoreThatIsWanted) {
    Open<NewStoreNotification>("BaseCardShop");
    hand.Look("cards");
    EXPECT_EQ(store->showItem[3].nameTxt->text, "史诗碑石");
    Open<NewStoreNotification>("DeepDarkShop");  // closed
    EXPECT_TRUE(store->showItem[0].redImg->Owner()->IsActive());
}

}  // namespace
