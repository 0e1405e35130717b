#include "game/account/money/Money.h"
#include "game/panels/forge/NewForgingNotification.h"
#include "game/panels/forge/NewForgingPotionNotification.h"
#include "game/protocol/messages/LoginMessages.h"
#include "tests/Ids.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;

namespace {

constexpr int rawCrystal = 2313, herb = 2314, sniper = 2501, healing = 2509;

struct ForgeTest : ServedTest {
    void SetUp() override {
        ServedTest::SetUp();
        Enter();
    }
    S2C_Login Kept() { return service.profiles.Of(Uid()); }
};

TEST_F(ForgeTest, AWeaponIsPaidOnceAndCarriedFromThenOn) {
    auto& panel = Open<NewForgingNotification>();
    hand.Look("forge-new");
    EXPECT_FALSE(panel.forgeBtn.Object()->IsActive());
    Give(sniper, 1);
    Give(iron, 30);
    Give(starIron, 2);
    Give(rawCrystal, 1);
    panel.Hide();
    hand.Wait(0.5);
    Open<NewForgingNotification>();
    hand.Look("forge");
    Press(*panel.changeBtn);
    Press(*panel.changeBtn);
    Press(*panel.forgeBtn);
    Agree();
    hand.Press(*panel.forgeBtn);
    hand.Wait(0.3);
    hand.Look("forge-fire");
    hand.Wait(1.2);
    hand.Look("forge-made");
    hand.Wait(1);
    EXPECT_FALSE(panel.IsShow());
    EXPECT_EQ(Balance(iron), 10);
    EXPECT_EQ(Balance(rawCrystal), 1);
    EXPECT_EQ(user->materialDic[iron], 10);
    EXPECT_EQ(Kept().weaponSerialize, "sniper_005_plusWeapon^$1^");
    EXPECT_EQ(user->weaponSerialize, Kept().weaponSerialize) << "or the service refuses the account in runs";
}

TEST_F(ForgeTest, PotionsWaitForTheNextRunUpToFive) {
    Give(healing, 1);
    Give(herb, 30);
    for (int i = 1; i <= 6; i++) {
        auto& panel = Open<NewForgingPotionNotification>();
        if (i == 1) hand.Look("potions");
        Press(*panel.forgeBtn);
        if (i <= 5) Agree();
        hand.Wait(3);
        panel.Hide();
        hand.Wait(0.5);
    }
    EXPECT_EQ(Balance(herb), 5);
    EXPECT_THAT(Kept().potionSerialize, testing::SizeIs(5));
    EXPECT_EQ(user->forgingBottleList.size(), 5u);
}

TEST_F(ForgeTest, EachForgingCostsItsOwnRecipeEvenBeforeTheFirstAnswer) {
    for (int drawing : {sniper, healing}) Give(drawing, 1);
    for (auto [material, num] : {std::pair{iron, 30}, {starIron, 2}, {rawCrystal, 1}, {herb, 5}})
        Give(material, num);
    auto& weapons = Open<NewForgingNotification>();
    Press(*weapons.changeBtn);
    server->lateFrames = INT_MAX;
    Press(*weapons.forgeBtn);
    Agree();
    weapons.Hide();
    Press(*Open<NewForgingPotionNotification>().forgeBtn);
    Agree();
    server->lateFrames = 0;
    hand.Wait(1);
    for (int material : {iron, starIron, rawCrystal, herb})
        EXPECT_EQ(Utils::GetMoneyNum(material), Balance(material)) << material;
    EXPECT_EQ(Balance(rawCrystal) + Balance(herb), 0);
}

}  // namespace
