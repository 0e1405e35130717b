#include "game/config/HubPages.h"
#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/panels/hub/HuntingActivityNotification.h"
#include "game/panels/profile/accounts/EmailNotifications.h"
#include "game/panels/profile/accounts/ExchangeNotification.h"
#include "game/panels/profile/card/NewRenameNotification.h"
#include "game/panels/settings/NewSettingNotification.h"
#include "service/kit/Letters.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;

namespace {

class AccountsTest : public ServedTest {
protected:
    void SetUp() override {
        ServedTest::SetUp();
        Enter();
    }
    void Write(const InputField& field, const std::string& text) {
        Press(field);
        hand.Type(text);
    }
};

TEST_F(AccountsTest, AGuestBindsAnAddressInTheSettings) {
    NewSettingNotification& settings = Open<NewSettingNotification>();
    Press(settings.tapBtn[2]);
    hand.Look("account");
    AccountSubPanel& page = *settings.accountSubPanel;
    Press(*page.bindBtn);
    auto& form = *UIPanelManager::GetPanel<EmailRegisterNotification>();
    Write(*form.emailInputField, "player@mail.org");
    Write(*form.passwordInputField, "secret77");
    EXPECT_EQ(Ui::Dump().find("secret77"), std::string::npos);
    hand.Look("bind");
    Press(*form.showPasswordBtn);
    EXPECT_NE(Ui::Dump().find("secret77"), std::string::npos);
    Press(*form.registerBtn);
    while (service.emailLogins.IsWorking()) hand.Wait(0.05);
    hand.Wait(0.1);
    EXPECT_FALSE(form.IsShow());
    EXPECT_EQ(service.accounts.Find(Uid())->loginType, 1);
    EXPECT_FALSE(page.bindBtn.Object()->IsActive());
    std::string uid;
    service.emailLogins.Check("player@mail.org", "secret77", 0, service.Now(),
                              [&](int, const std::string& found) { uid = found; });
    while (service.emailLogins.IsWorking()) service.Update();
    EXPECT_EQ(uid, Uid());
}

TEST_F(AccountsTest, TheAccountsPageFollowsAChangedName) {
    Give(BaseSettingConfig::Instance->Get("RenameCardType")->Value1, 1);
    NewSettingNotification& settings = Open<NewSettingNotification>();
    Press(settings.tapBtn[2]);
    Press(*settings.accountSubPanel->renameBtn);
    auto& form = *UIPanelManager::GetPanel<NewRenameNotification>();
    Write(*form.renameInput, "another");
    Press(*form.renameBtn);
    hand.Look("renaming");
    Agree();
    EXPECT_EQ(settings.accountSubPanel->nickNameText->text, "another");
}

TEST_F(AccountsTest, ResultsAreShownEvenIfTheAnswerWasLost) {
    Give(BaseSettingConfig::Instance->Get("RenameCardType")->Value1, 1);
    auto& name = Open<NewRenameNotification>();
    Write(*name.renameInput, "another");
    Press(*name.renameBtn);
    PressAndLoseLine(*UIPanelManager::GetPanel<ConfirmNotification>()->confirmBtn);
    EXPECT_FALSE(name.IsShow());
    EXPECT_THAT(Ui::Dump(), testing::HasSubstr(Utils::GetTranslationSafely("RenameSuccess")));

    auto& form = Open<EmailRegisterNotification>(true);
    Write(*form.emailInputField, "player@mail.org");
    Write(*form.passwordInputField, "secret77");
    PressAndLoseLine(*form.registerBtn);
    EXPECT_FALSE(form.IsShow());
    EXPECT_THAT(Ui::Dump(), testing::HasSubstr(Utils::GetTranslationSafely("绑定成功")));
}

TEST_F(AccountsTest, ACodeBringsALetterOnce) {
    auto& dialog = Open<ExchangeNotification>();
    Write(*dialog.inputText, "QTRMEK482");
    hand.Look("code");
    Press(*dialog.ExchangeBtn);
    Press(*dialog.ExchangeBtn);
    EXPECT_EQ(Letters::Of(service, Uid()).size(), 1u);
}

TEST_F(AccountsTest, PlayersWhoHaveMovedHereChooseACardAndOpenBoxes) {
    service.Step([&] {
        service.profiles.SetNumber(Uid(), "moved as", 2);
        service.profiles.SetNumber(Uid(), "moved since", service.Now() / 1000 - 8 * 86'400);
    });
    service.SendAccount(*service.FindSession(Uid()), 2001);
    hand.Wait(0.1);
    Open<HuntingActivityNotification>(7, 0);
    hand.Look("moved-boxes");
    for (Widget* widget : World::FindComponents<Widget>()) {
        if (widget->Owner()->name == "getBtn" && Ui::CenterOf(*widget)) {
            Press(*widget);
            break;
        }
    }
    EXPECT_EQ(user->transferData.rewardNums[0], 1);
    EXPECT_EQ(Balance(0), user->diamond);
    CloseRewards();
    UIPanelManager::ShowPanel("HuntingActivityNotification", HubPages::SkinExchange, 0);
    hand.Wait(0.6);
    hand.Look("moved-skins");
    UIPanelManager::ShowPanel("HuntingActivityNotification", HubPages::CardExchange, 0);
    hand.Wait(0.6);
    hand.Look("moved-cards");
    const std::string card = user->transferData.rewardOrangeCards[0];
    UIPanelManager::ShowPanel("NewTransferCardBoxNotification", card);
    hand.Wait(0.6);
    hand.Look("moved-card");
    for (Widget* widget : World::FindComponents<Widget>()) {
        if (widget->Owner()->name == "exchangeBtn" && Ui::CenterOf(*widget)) {
            Press(*widget);
            break;
        }
    }
    EXPECT_EQ(user->transferData.orangeCardNum, 0);
    EXPECT_TRUE(Goods::IsOwned(service, Uid(), 7, card));
}

}  // namespace
