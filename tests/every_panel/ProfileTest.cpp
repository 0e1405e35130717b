#include "game/account/money/Money.h"
#include "game/panels/profile/card/CheckCharacterNotification.h"
#include "game/panels/profile/card/NewRenameNotification.h"
#include "service/Growth.h"
#include "tests/every_panel/ServedTest.h"
#include "tests/service/Player.h"

using namespace vobrk;

namespace {

constexpr int nameCard = 2301;
constexpr auto longName = "走过雪山森林和大海的那一位老猎人";

class ProfileTest : public ServedTest {
protected:
    void SetUp() override {
        ServedTest::SetUp();
        Enter("Wanderer");
        QuillonNetwork::player().TakeNickName("Wanderer");
    }
};

TEST_F(ProfileTest, ANewNameIsSeenAtOnceAndCostsACard) {
    CheckCharacterNotification& page = Open<CheckCharacterNotification>(Uid());
    EXPECT_EQ(page.nameText->text, "Wanderer");
    hand.Look("own page");
    Press(*page.nameBtn);
    auto& rename = *UIPanelManager::GetPanel<NewRenameNotification>();
    Give(nameCard, 1);
    rename.renameInput->SetText("x");
    Press(*rename.renameBtn);
    EXPECT_TRUE(rename.IsShow());
    rename.renameInput->SetText("Hunter_of_16_let");
    hand.Look("rename");
    Press(*rename.renameBtn);
    Agree();
    EXPECT_FALSE(rename.IsShow());
    EXPECT_EQ(service.accounts.Find(Uid())->nickname, "Hunter_of_16_let");
    EXPECT_EQ(page.nameText->text, "Hunter_of_16_let");
    EXPECT_EQ(QuillonNetwork::playerName(), "Hunter_of_16_let");
    EXPECT_EQ(Utils::GetMoneyNum(nameCard), 0);
    hand.Look("renamed");
}

TEST_F(ProfileTest, SomebodyElsesPageShowsNothingOfTheLastOneAndChangesNothing) {
    Player other(service);
    other.Begin(longName);
    service.Step([&] { OpenEverything(service, other.uid); });
    CheckCharacterNotification& page = Open<CheckCharacterNotification>(Uid());
    page.Hide();
    server->isReachable = false;
    Open<CheckCharacterNotification>(other.uid);
    EXPECT_FALSE(page.content.Object()->IsActive());
    server->isReachable = true;
    Open<CheckCharacterNotification>(other.uid);
    EXPECT_EQ(page.nameText->text, longName);
    EXPECT_FALSE(page.nameBtn.Object()->IsActive());
    Press(*page.headFrameBtn);
    EXPECT_FALSE(UIPanelManager::GetPanel("NewHeadIconInfoNotification"));
    hand.Look("other page");
}

}  // namespace
