/*
 * Opens a treasure with three things in it and steps through them by pressing the screen or Enter.
 * Open sends the panel its data, and Next reads the texts before it moves on, so each result
 * belongs to the thing that was on screen.
 */
#include "engine/view/Input.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/protocol/messages/BoxMessages.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

struct OpenTreasureTest : AccountFixture {
    void SetUp() override {
        AccountFixture::SetUp();
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        // The message gives a number only for the diamonds, so the 3 scrolls in the texts come
        // from RangeNum.
        LoadRows<OpenTreasureItemConfig>(
            {{{"ID", "Diamonds"}, {"Type", "0"}},
             {{"ID", "Shop"}, {"Type", "3"}, {"itemId", "18"}},
             {{"ID", "Scroll"}, {"Type", "8"}, {"itemId", "40"}, {"RangeNum", "3"}, {"Rarity", "2"}}});
        LoadRows<OpenTreasureConfig>({{{"ID", "1"}, {"TreasureColor", "3"}}});
    }
    void Open(bool isOpenAlready) {
        S2C_OpenTreasure treasure;
        treasure.openTreasureId = 1;
        treasure.isDontPlayOpenTreasureAnimation = isOpenAlready;
        for (const char* item : {"Diamonds", "Shop", "Scroll"})
            treasure.itemData.emplace_back().openTreasureItemId = item;
        treasure.itemData[0].num = 50;
        UIPanelManager::ShowPanel("OpenTreasureNotification", treasure);
        hand.Wait(0.6);
    }
    // Returns the texts on the screen, and goes on to the next thing.
    std::string Next(const char* picture) {
        // Read before the press, since the press replaces these texts.
        const std::string texts = Ui::Dump();
        hand.Look(picture);
        hand.PressAt({640, 400});
        hand.Wait(0.6);
        return texts;
    }
    // Also works after closing, as the panel is hidden and can still be found.
    static bool IsShown() { return UIPanelManager::GetPanel("OpenTreasureNotification")->IsShow(); }
};

TEST_F(OpenTreasureTest, ShowsOneThingAfterAnother) {
    Open(true);
    EXPECT_THAT(Next("diamonds"), testing::HasSubstr("钻石 50枚"));
    const std::string shop = Next("unlocked");
    EXPECT_THAT(shop, testing::HasSubstr("游戏功能已解锁"));
    EXPECT_THAT(shop, testing::HasSubstr("商店"));
    EXPECT_TRUE(IsShown());
    EXPECT_THAT(Next("scroll"), testing::HasSubstr("魔封卷轴 3个"));
    // The press inside the last Next closed the panel, as nothing was left to show.
    EXPECT_FALSE(IsShown());
}

TEST_F(OpenTreasureTest, AClosedTreasureOpensFirst) {
    Open(false);
    // This press only opens the lid, so the diamonds can't be named yet. The extra second lets the
    // opening finish.
    EXPECT_THAT(Next("shut"), testing::Not(testing::HasSubstr("钻石")));
    hand.Wait(1);
    EXPECT_THAT(Next("open"), testing::HasSubstr("钻石 50枚"));
    // Next has already moved on to the shop, and Enter goes from there to the scroll.
    hand.Key(Key::Enter);
    EXPECT_THAT(Ui::Dump(), testing::HasSubstr("魔封卷轴 3个"));
}

}  // namespace
