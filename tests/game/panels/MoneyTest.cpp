/*
 * Checks how money is displayed, asked for and priced. The bar is tested by changing the account
 * and reading its text at once; payments go through the confirm dialog, whose button the test
 * presses. No server takes part: a payment counts as made when the callback runs.
 */
#include "game/account/money/Money.h"

#include "engine/assets/Localisation.h"
#include "game/account/money/Prices.h"
#include "game/config/tables/Skins.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/panels/kit/MoneyUI.h"
#include "game/ui/dialogs/ConfirmNotification.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

class MoneyTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        Localisation::RefreshSources();
    }
};

TEST_F(MoneyTest, IsShownAsTheAccountHasItNow) {
    user->crystal = 7;
    auto* bar = World::Instantiate("^^MoneyUI.prefab", Canvas::Master().Owner())->GetComponent<MoneyUI>();
    bar->SetMoneyType(4);
    EXPECT_EQ(bar->moneyText->text, "7");
    user->crystal = 9;
    EXPECT_EQ(bar->moneyText->text, "9");
    user->crystal = 1'234'567'890;
    // Ten digits have to fit the width of the text, with half a unit allowed for rounding.
    EXPECT_LE(bar->moneyText->PreferredWidth(), bar->moneyText->Size().x + 0.5f);
    // The account has none of material 39, so the bar hides itself.
    bar->SetMoneyType(39);
    EXPECT_FALSE(bar->Owner()->IsActive());
    // The bar has left crystals for material 39 and must no longer follow them.
    user->crystal = 10;
    EXPECT_EQ(bar->moneyText->text, "0");
    Utils::ChangeMaterialNum(39, 3);
    EXPECT_TRUE(bar->Owner()->IsActive());
    EXPECT_EQ(bar->moneyText->text, "3");
    // Written straight into the dictionary, without ChangeMaterialNum; the login event makes the
    // bar show the new count.
    user->materialDic[39] = 8;  // as after another login
    EventDispatcher::Instance().Dispatcher(EventName::UserDataEvent::OnS2CLogin);
    EXPECT_EQ(bar->moneyText->text, "8");
}

TEST_F(MoneyTest, IsPaidOnlyWhenAskedAndEnough) {
    int paid = 0;
    // Asks for 100 of type 0 and 5 of type 1, confirms, and returns the texts seen afterwards, so
    // each call shows what the account's state leads to.
    auto buy = [&] {
        UIUtils::ShowMoreToastToBuy({0, 1}, {100, 5}, [&] { paid++; }, UIUtils::Buying("花瓣"));
        hand.Wait(0.5);
        auto* question = UIPanelManager::GetPanel<ConfirmNotification>();
        EXPECT_EQ(question->messageText->text,
                  "确定花费 <color=#FFE096>100 钻石 + 5 萤石</color> 购买花瓣吗？");
        hand.Look("costs");
        EXPECT_TRUE(hand.Press(*question->confirmBtn));
        hand.Wait(0.5);
        return Ui::Dump();
    };
    user->diamond = 50;
    EXPECT_NE(buy().find("钻石不足"), std::string::npos);
    user->diamond = 100;
    EXPECT_NE(buy().find("前往商店看看吗"), std::string::npos);
    hand.Look("offer");
    // The offer uses the same dialog as the question, so it is closed before the next purchase.
    EXPECT_TRUE(hand.Press(*UIPanelManager::GetPanel<ConfirmNotification>()->cancelBtn));
    hand.Wait(0.5);
    EXPECT_EQ(paid, 0);
    user->newYearMoney = 5;
    buy();
    EXPECT_EQ(paid, 1);
    // The function only calls back and takes nothing from the account itself.
    EXPECT_EQ(user->diamond, 100);
}

TEST_F(MoneyTest, APriceOnAButtonShowsNoMarks) {
    SceneObject* canvas = Canvas::Master().Owner();
    auto* price = World::Create("price", canvas)->AddComponent<Button>();
    auto* plain = World::Create("plain", canvas)->AddComponent<Button>();
    user->diamond = 50;
    UIUtils::SetMoneyCostTextNew(*price, 0, 100);
    plain->text = "50/100";
    // Equal widths mean that the colour marks around the price take up no room.
    EXPECT_EQ(price->PreferredWidth(), plain->PreferredWidth());
}

TEST_F(MoneyTest, CostsMoreForLooksThatOtherHeroesHave) {
    std::vector<MyRoleData> roles(3);
    roles[0].role = "Bowman";
    roles[1].role = "Scat";
    roles[2].role = "Old";
    roles[0].skinArray = roles[1].skinArray = roles[2].skinArray = {2};
    SkinConfigRow skin{};
    skin.ID = "Bowman2";
    skin.UnlockMoneyNum = {10, 20, 30, 40};
    int next;
    // Scat and Old have look 2, and Bowman's own doesn't count. Two others lead to index 2, which
    // is 30, and the next price is 40.
    EXPECT_EQ(UIUtils::GetSkinPrice(roles, skin, next), 30);
    EXPECT_EQ(next, 40);
    skin.UnlockMoneyNum = {10, 20};
    // Index 2 is past the end of this list, so the last price holds and 0 says that no further one
    // follows.
    EXPECT_EQ(UIUtils::GetSkinPrice(roles, skin, next), 20);
    EXPECT_EQ(next, 0);
}

}  // namespace
