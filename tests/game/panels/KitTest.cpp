/*
 * Tests the shop side of the kit (price buttons, wares, gift packs, reward rows, countdown and
 * page tabs) on one panel laid out in JSON, and that a rules panel closes on a scene change. SetUp
 * opens the panel with 100 diamonds in the account. The tests then fill widgets, press buttons and
 * count the requests that reached the fixture's peer. Answers from the server are made by handing
 * messages to Receive, so a request stays unanswered until a test does that.
 */
#include "engine/assets/Localisation.h"
#include "engine/world/SceneLoader.h"
#include "game/config/tables/GiftPacks.h"
#include "game/panels/kit/GiftPack.h"
#include "game/panels/kit/Pages.h"
#include "game/panels/kit/PriceButton.h"
#include "game/panels/kit/Ware.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/ui/dialogs/ConfirmNotification.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

class KitNotification : public BaseUIPanel {
public:
    Group<PriceButton> buyBtn{*this, "buyBtn"};
    Rows<Ware> ware{*this, "ware"};
    Rows<GiftPack> pack{*this, "pack"};
    RewardRow reward{*this, "reward"};
    EL(Countdown, timeText);
    Pages pages{*this, "tab", "pages"};
};
const PanelClass<KitNotification> kit;

// Counts how often any page of this class is shown. The count is static because the pages are made
// from the prefab, and it outlives a test, so the test that reads it sets it to 0 first.
class KitPage : public BaseSubPanel {
public:
    static inline int shows = 0;

protected:
    void OnShow() override {
        BaseSubPanel::OnShow();
        shows++;
    }
};
const Kinds<Component>::Of<KitPage> page;

// The names here must match the strings in KitNotification; Pages takes two of them, one for the
// tabs and one for the box that holds the pages.
constexpr const char* kitLayout = R"({"use": "^^Dialog.prefab", "parts": ["KitNotification"], "kids": [
 {"use": "^^Plate.prefab", "set": {"Image": {"rect": [20, 10, 1240, 700], "pin": [0.5, 0.5]}}, "kids": [
  {"parts": [["Box", {"pivot": [0, 1], "rect": [20, 20, 800, 272]}], ["Flow", {"way": 1}]], "kids": [{"n": "ware", "use": "^^Ware.prefab"}]},
  {"parts": [["Box", {"pivot": [0, 1], "rect": [20, 300, 1100, 254]}], ["Flow", {"way": 1}]], "kids": [{"n": "pack", "use": "^^GiftPack.prefab"}]},
  {"parts": [["Box", {"pivot": [0, 1], "rect": [20, 580, 500, 96]}], ["Flow", {"way": 1}]], "kids": [{"n": "reward", "use": "^^GoodsItem.prefab"}]},
  {"n": "buyBtn", "use": "^^PriceButton.prefab", "set": {"Button": {"rect": [560, 600, 200, 62]}}},
  {"n": "timeText", "use": "^^Countdown.prefab", "set": {"Countdown": {"rect": [780, 610, 180, 36], "term": "{0}"}}},
  {"parts": [["Box", {"rect": [840, 20, 200, 200]}], "Flow"], "kids": [{"n": "tab", "use": "^^PageTab.prefab"}]},
  {"n": "pages", "parts": [["Box", {"rect": [1060, 20, 160, 160]}]]}]}]})";

class KitTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        files.Write("ui/KitNotification.prefab", kitLayout);
        files.Write("ui/KitPage.prefab",
                    R"({"parts": [["Box", {"fill": 0, "color": [90, 40, 40]}], "KitPage"]})");
        AssetPackage::Default().AddFolder(files.path);
        Localisation::RefreshSources();
        // Pack 7 costs 600, which the button shows as 6. It has three types but two numbers, and
        // pack 8 has no price at all, which makes it free.
        LoadRows<GiftpackConfig>({{{"ID", "7"},
                                   {"Price", "600"},
                                   {"Type", "0;1;39"},
                                   {"Num", "50;800"},
                                   {"GiftPackIconPath", "Goods/coins;1.2"},
                                   {"Discount_TxLocalize", "80"}},
                                  {{"ID", "8"}, {"Type", "4"}, {"GiftPackIconPath", "Goods/coins"}}});
        UIPanelManager::Init();
        UIPanelManager::ShowPanel("KitNotification");
        // Kept for the whole test, so the panel has to be open before any test body runs.
        panel = UIPanelManager::GetPanel<KitNotification>();
        user->diamond = 100;
    }
    bool Press(SceneObject* button) {
        hand.Wait(0.5);
        return hand.Press(*button->GetComponent<Widget>());
    }
    // Going through Press gives the question half a second to appear. It must have been opened
    // before, since the panel is used unchecked.
    bool Confirm() { return Press(UIPanelManager::GetPanel<ConfirmNotification>()->confirmBtn.Object()); }

    const Clock::Lead lead;
    TestFolder files;
    KitNotification* panel = nullptr;
};

TEST_F(KitTest, APriceIsPaidOnceAndOnlyAsShown) {
    panel->buyBtn->Buys<S2C_ShopBuy>([] { return std::optional(C2S_ShopBuy()); });
    panel->buyBtn->Show(0, 60, "购买花瓣");
    auto sent = [&] { return peer->Sent<C2S_ShopBuy>().size(); };
    EXPECT_TRUE(Press(panel->buyBtn.Object()));
    hand.Wait(0.5);
    // The player agreed to 60, not 70, so confirming the old question must send nothing.
    panel->buyBtn->Show(0, 70, "购买花瓣");  // while the question is open
    EXPECT_TRUE(Confirm());
    EXPECT_EQ(sent(), 0u);
    EXPECT_TRUE(Press(panel->buyBtn.Object()));
    EXPECT_TRUE(Confirm());
    // The first request is still unanswered, so this press adds none and the count stays at 1.
    EXPECT_TRUE(Press(panel->buyBtn.Object()));
    EXPECT_EQ(sent(), 1u);
    // After this wait the button no longer holds out for an answer. With asks off, the next press
    // sends without a question, and the one after the answer makes it three.
    hand.Wait(11);  // the server doesn't answer
    panel->buyBtn->asks = false;
    EXPECT_TRUE(Press(panel->buyBtn.Object()));
    Receive(S2C_ShopBuy());
    EXPECT_TRUE(Press(panel->buyBtn.Object()));
    EXPECT_EQ(sent(), 3u);
    // One more than the 100 diamonds in the account, so the press is taken but nothing is sent.
    panel->buyBtn->Show(0, 101, "购买花瓣");
    EXPECT_TRUE(Press(panel->buyBtn.Object()));
    EXPECT_EQ(sent(), 3u);
}

TEST_F(KitTest, WaresAndPacksSayWhatIsLeft) {
    struct Shelf {
        Reward goods;
        int price;
        bool isLeft;
    };
    panel->ware.Fill(
        std::vector<Shelf>{{{4, "", 50}, 80, true}, {{39}, 0, true}, {{2, "", 3}, 20, false}},
        [](Ware& ware, const Shelf& one, int) { ware.Show(one.goods, 1, one.price, one.isLeft, "1/3"); });
    // Three types come with no names and a single number, so the shorter lists must not be read
    // past their end.
    panel->reward.Show(RewardsOf(std::vector{0, 1, 2}, std::vector<std::string>{}, {5}), RewardState::Ready);
    std::vector<S2C_GiftPackData> packs(3);
    packs[0].gifpackID = packs[1].gifpackID = 7;
    packs[2].gifpackID = 8;
    // The first pack keeps 0 left of 5 and is sold out. In the third, -1 stands for no limit and
    // must not be taken for sold out.
    packs[0].totalbuyNum = packs[1].totalbuyNum = 5;
    packs[1].lavebuyNum = 2;
    // In milliseconds: 90,061 seconds are 1 day, 1 hour, 1 minute and 1 second, of which only the
    // two largest units are shown.
    packs[1].LaveTime = 90'061'000;
    packs[2].totalbuyNum = packs[2].lavebuyNum = -1;
    packs[2].LaveTime = -1;
    packs[2].GiftPackIndex = 1;
    // Sold out packs go last, the others by GiftPackIndex. The second pack comes first, then the
    // free one, then the sold out one.
    SortForShop(packs);
    panel->pack.Fill(packs, [](GiftPack& card, auto& data, int) { card.Show(data); });
    int ends = 0;
    panel->timeText->SetLeft(3601, [&] { ends++; });
    hand.Wait(1);
    hand.Look("kit");
    EXPECT_EQ(panel->pack[0].limitText->text, "剩余 2/5");
    EXPECT_EQ(panel->pack[0].timeText->text, "1天1小时");
    EXPECT_EQ(panel->pack[0].buyBtn->costNumText->text, "6");
    EXPECT_EQ(panel->pack[1].buyBtn->costNumText->text, "免费");
    EXPECT_EQ(panel->pack[2].buyBtn->costNumText->text, "已售罄");

    EXPECT_TRUE(Press(panel->pack[1].buyBtn.Object()));
    // The free pack still takes a press, but a second request isn't sent while the first is
    // unanswered.
    EXPECT_TRUE(Press(panel->pack[1].buyBtn.Object()));
    EXPECT_EQ(peer->Sent<C2S_GetGiftPackForFree>().size(), 1u);
    EXPECT_FALSE(Press(panel->pack[2].buyBtn.Object()));
    EXPECT_TRUE(peer->Sent<C2S_GiftVouchersExchange>().empty());

    // The time has run out for every frame of the wait that follows, yet the callback must come
    // once and the text must stop at zero.
    Clock::Advance(3601);
    hand.Wait(1);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(panel->timeText->text, "0秒");
}

TEST_F(KitTest, RewardsThatCanBeClaimedShineAndPulse) {
    auto light = [&](RewardState state) {
        panel->reward.Show({{4, "", 50}}, state);
        hand.Wait(0.8);
        // A hidden effect counts as 0, whatever alpha it was left with.
        return panel->reward[0].effect->Owner()->IsActive() ? panel->reward[0].effect->alpha : 0;
    };
    // Together the two limits say that the light is partway, between 0.1 and 0.5, at the moments
    // looked at.
    EXPECT_LT(light(RewardState::Ready), 0.5f);
    EXPECT_GT(light(RewardState::Ready), 0.1f);
    EXPECT_EQ(light(RewardState::Taken), 0);
}

// Other players may lead into the next room while this one reads the rules.
TEST_F(KitTest, RulesCloseWhenTheSceneChanges) {
    UIPanelManager::ShowCommonRule("LongMap_Introduction");
    hand.Wait(0.5);
    const auto* rules = UIPanelManager::GetPanel("CommonRuleNotification");
    EXPECT_TRUE(rules->IsShow());
    // Raising the event by hand stands for a scene change without loading one. The panel is
    // hidden, not destroyed, so the pointer can still be asked.
    SceneLoader::On().afterLoad.Raise("test");
    EXPECT_FALSE(rules->IsShow());
}

TEST_F(KitTest, PagesAreMadeWhenVisited) {
    KitPage::shows = 0;
    bool isOpen = false;
    // The second page has a condition that reads isOpen by reference, so it gives a new answer as
    // soon as the variable changes.
    panel->pages.Set(
        {{"^^KitPage.prefab", "任务"}, {"^^KitPage.prefab", "排行", "", [&] { return isOpen; }}});
    panel->pages.Open(1);
    // Neither the refused page nor the first one has been shown; Set alone opens nothing.
    EXPECT_EQ(KitPage::shows, 0);
    isOpen = true;
    panel->pages.Refresh();
    panel->pages.Open(1);
    panel->pages.Open(0);
    panel->pages.Open(1);
    // Opening 1, 0 and 1 again shows a page each time, and going to one page hides the other.
    EXPECT_EQ(KitPage::shows, 3);
    EXPECT_FALSE(panel->pages.Get<KitPage>(0)->IsShow());
    EXPECT_TRUE(panel->pages.Get<KitPage>(1)->IsShow());
    hand.Wait(0.5);
    hand.Look("pages");
}

}  // namespace
