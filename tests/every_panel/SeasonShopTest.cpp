#include "game/config/tables/Seasons.h"
#include "game/panels/season/SeasonPrivilegeCardPanel.h"
#include "game/panels/season/SeasonPrivilegeCardRewardNotification.h"
#include "game/panels/season/SeasonShopPanel.h"
#include "game/panels/shop/NewStoreItemInfoNotification.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/SeasonMessages.h"
#include "game/protocol/messages/SeasonTalentMessages.h"
#include "service/kit/Calendar.h"
#include "service/kit/Packs.h"
#include "tests/Ids.h"
#include "tests/every_panel/SeasonWindow.h"

using namespace vobrk;

namespace {

constexpr int coins = 2341;

// The season's shop, and its privilege card, which costs vouchers.
struct SeasonShopTest : SeasonWindow {
    enum Page { Card = 4, Shop = 6, Chest };

    void SetUp() override {
        ServedTest::SetUp();
        Enter();
        while (!Calendar::Find(service, Uid(), "season")) Clock::Advance(86'400);
        service.SendAccount(*service.FindSession(Uid()), ApiMessage::Success);
        hand.Wait(0.1);
    }
    template <class Panel>
    Panel& Visit(int page) {
        auto& window = OpenBehindStory(page);
        return *window.pages.Get<Panel>(page);
    }
    void Buy(SeasonShopPanel::Item& ware) {
        Press(*ware.buyBtn);
        Press(*UIPanelManager::GetPanel<NewStoreItemInfoNotification>()->buybtn);
        Agree();
        CloseRewards();
    }
};

TEST_F(SeasonShopTest, CoinsBuyAndTheCardOpensMore) {
    Give(coins, 600);
    Give(voucher, 10);
    auto& shop = Visit<SeasonShopPanel>(Shop);
    hand.Look("season-shop");
    Buy(shop.item[0]);
    EXPECT_EQ(Balance(coins), 605);
    EXPECT_EQ(shop.item[0].overText->text, "已领取");
    const int before = Balance(scroll);
    Buy(shop.item[1]);
    EXPECT_EQ(Balance(scroll), before + 1);
    EXPECT_EQ(Balance(coins), 575);
    EXPECT_EQ(shop.item[1].leftTxt->text, "4/5");
    Press(*shop.item[7].buyBtn);  // only with the privilege card
    EXPECT_FALSE(UIPanelManager::GetPanel<NewStoreItemInfoNotification>()->IsShow());

    auto& card = Visit<SeasonPrivilegeCardPanel>(Card);
    hand.Look("season-card");
    Press(*card.buyBtn);
    Agree();
    CloseRewards();
    EXPECT_EQ(Balance(voucher), 7);
    hand.Look("season-card-owned");
    Press(*card.hasBuyBtn);
    auto& gifts = *UIPanelManager::GetPanel<SeasonPrivilegeCardRewardNotification>();
    const int crystals = Balance(crystal);
    hand.Look("season-card-gifts");
    Press(*gifts.rewardBtn);
    CloseRewards();
    EXPECT_EQ(Balance(crystal), crystals + 2);
    EXPECT_FALSE(gifts.rewardBtn->Owner()->IsActive());
    gifts.Hide();
    hand.Wait(0.5);

    Buy(Visit<SeasonShopPanel>(Shop).item[7]);
    EXPECT_EQ(Balance(coins), 425);
    constexpr int title = 41;
    EXPECT_FALSE(Goods::IsOwned(service, Uid(), title, "10021"));
    Buy(shop.item[8]);
    EXPECT_TRUE(Goods::IsOwned(service, Uid(), title, "10021"));
    hand.Look("season-shop-bought");
}

// The chest costs a key each time, and opens seven times a week.
TEST_F(SeasonShopTest, TheChestOpensForKeys) {
    constexpr int keys = 30007, chest = -1;
    Give(keys, 8);
    OpenBehindStory(Chest);
    hand.Look("season-chest");
    for (int opened = 1; opened <= 7; opened++) {
        PressShown("openBtn");
        if (opened == 1) hand.Look("season-chest-opened");
        CloseRewards();
        EXPECT_EQ(Balance(keys), 8 - opened);
    }
    PressShown("openBtn");
    C2S_SeasonShopBuy request;
    request.id = chest;
    Send(request);
    hand.Wait(0.1);
    EXPECT_EQ(Balance(keys), 1);
}

// Requests of a client that cheats, or of a player who presses twice.
TEST_F(SeasonShopTest, NobodyGetsMoreThanThereIs) {
    auto buy = [&](int id) {
        C2S_SeasonShopBuy request;
        request.id = id;
        Send(request);
        hand.Wait(0.1);
    };
    for (int id : {1, 1, 2, 8, -1, 0, 1'000'000}) buy(id);
    EXPECT_EQ(Balance(coins), 5);
    const int before = Balance(crystal);
    Send(C2S_SeasonPrivilegeReward());
    hand.Wait(0.1);
    EXPECT_EQ(Balance(crystal), before);
    Give(voucher, 10);
    const auto* season = SeasonConfig::Instance->GetAt(0);
    service.Step([&] { Packs::BuyWithVouchers(service, Uid(), season->VIPGiftpackID, 1); });
    EXPECT_NE(service.Step([&] { Packs::BuyWithVouchers(service, Uid(), season->VIPGiftpackID, 1); }),
              ApiMessage::Success);
    const int held = Balance(crystal);
    for (int i = 0; i < 3; i++) Send(C2S_SeasonPrivilegeReward());
    hand.Wait(0.1);
    EXPECT_EQ(Balance(crystal), held + 2);
}

}  // namespace
