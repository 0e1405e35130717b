#include "engine/view/Input.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/panels/rewards/OpenChooseRewardNotification.h"
#include "game/protocol/messages/BoxMessages.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

struct ChooseRewardTest : AccountFixture {
    void SetUp() override {
        AccountFixture::SetUp();
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        const char* things[][3] = {{"0", "", "50"},  {"7", "Hero_GraceCard", "1"},
                                   {"4", "", "300"}, {"8", "Bowman", "1"},
                                   {"2", "", "80"},  {"1", "", "2000"},
                                   {"6", "", "5"}};
        std::vector<Cells> rows;
        Cells box{{"ID", "900"}};
        for (auto& [type, config, num] : things) {
            const std::string id = std::to_string(11 + rows.size()), comma = rows.empty() ? "" : ";";
            rows.push_back({{"ID", id}, {"Type", type}, {"Config", config}, {"NumRandom", num}});
            box["NewTreasureItemConfig"] += comma + id;
            box["ForUIType"] += comma + type;
            box["ForUIConfig"] += comma + config;
            box["ForUINum"] += comma + num;
        }
        LoadRows<NewCardPackageConfig>(
            {{{"ID", "Hero_GraceCard"}, {"Rarity", "3"}, {"UISpriteBig", "CardSigns/halo"}}});
        LoadRows<NewTreasureItemConfig>(rows);
        LoadRows<NewTreasureConfig>({box});
    }
    void Open(int count) {
        UIPanelManager::ShowPanel("OpenChooseRewardNotification", 900, count);
        hand.Wait(0.5);
        panel = UIPanelManager::GetPanel<OpenChooseRewardNotification>();
    }
    void Choose(int index) { EXPECT_TRUE(hand.Press(*panel->chooseItem[index].goodsItem.Get())); }

    OpenChooseRewardNotification* panel = nullptr;
};

TEST_F(ChooseRewardTest, OneBoxGivesTheThingThatWasTappedLast) {
    Open(1);
    EXPECT_FALSE(hand.Press(*panel->sureBtn)) << "nothing is chosen";
    Choose(0);
    Choose(1);
    Choose(1);
    hand.Wait(0.2);
    hand.Look("choose-one");
    EXPECT_EQ(panel->totalText->text, "1/1");
    EXPECT_TRUE(panel->chooseItem[1].nameText.Object()->IsActive());
    EXPECT_TRUE(hand.Press(*panel->sureBtn));
    hand.Press(*panel->sureBtn);
    const auto sent = peer->Sent<C2S_OpenChooseBox>();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0].uid, "u1");
    EXPECT_EQ(sent[0].boxID, 900);
    EXPECT_THAT(sent[0].newTreasureItemID, ElementsAre(12));
    EXPECT_THAT(sent[0].numArray, ElementsAre(1));
    EXPECT_FALSE(panel->IsShow());
}

TEST_F(ChooseRewardTest, SeveralBoxesGiveAsManyThingsAndNoMore) {
    Open(5);
    Choose(0);
    Choose(2);
    auto &first = panel->chooseItem[0], &last = panel->chooseItem[2];
    auto press = [&](const char* name) {
        EXPECT_TRUE(
            hand.Press(*first.Root()->Find(std::string("chooseNode/") + name)->GetComponent<Widget>()));
    };
    for (int i = 0; i < 5; i++) press("plusBtn");
    EXPECT_EQ(panel->totalText->text, "5/5");
    Choose(1);  // too many
    EXPECT_EQ(first.count.Value(), 4);
    press("minusBtn");
    EXPECT_TRUE(hand.Press(*last.countField));
    hand.Key(Key::Backspace);
    hand.Type("9");
    hand.Key(Key::Enter);
    hand.Wait(0.2);
    hand.Look("choose-many");
    EXPECT_EQ(last.countField->text, "2");
    Choose(0);  // takes it back
    Choose(0);
    EXPECT_EQ(panel->totalText->text, "3/5");
    EXPECT_TRUE(hand.Press(*panel->sureBtn));
    const auto sent = peer->Sent<C2S_OpenChooseBox>();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_THAT(sent[0].newTreasureItemID, ElementsAre(11, 13));
    EXPECT_THAT(sent[0].numArray, ElementsAre(1, 2));

    Open(2);
    EXPECT_EQ(panel->totalText->text, "0/2");
}

}  // namespace
