#include "engine/view/Input.h"
#include "tests/game/PlayedGame.h"

using namespace vobrk;

namespace {

// Logs in with an address and a password, from the login screen on.
struct EmailTest : PlayedGame {
    void OpenLogin() {
        ASSERT_TRUE(Comes([&] { return TryPress("同意") || SceneName::IsLogin(); }));
        ASSERT_TRUE(Arrives("Login"));
        hand.Wait(0.5);
        TryPress("changeAccountBtn");
        if (!IsShown("hook")) Press("sureBtn");
        Press("emailBtn");
        hand.Wait(0.5);
    }
    void Write(const char* field, const char* text) {
        Press(field);
        hand.Type(text);
    }
    // Checking a password takes real time, which the game's clock would outrun.
    void Submit(const char* button) {
        Press(button);
        EXPECT_TRUE(Comes([&] { return service->emailLogins.IsWorking(); }, 2));
        while (service->emailLogins.IsWorking()) service->Update();
    }
    static std::string Uid() { return QuillonNetwork::player().UserId; }
    // Ten newer devices have taken the place of this one.
    void LoseTicket() {
        for (int i = 0; i < 10; i++) service->accounts.NewTicket(Uid());
    }
    void Restart() {
        Kill();
        Start();
        BuildSetting::Set("LoginAsGuest", "yes");
        ASSERT_TRUE(Arrives("Login"));
    }
};

TEST_F(EmailTest, ANewPlayerRegistersAndComesBackOnlyWithThePassword) {
    BuildSetting::Set("LoginAsGuest", "yes");
    OpenLogin();
    hand.Look("email-login");
    Press("registerBtn");
    hand.Wait(0.5);
    Write("emailInputField", "player@mail.org");
    Write("passwordInputField", "secret77");
    hand.Look("email-register");
    Submit("registerBtn");
    ASSERT_TRUE(EntersTown()) << Ui::Dump();
    EXPECT_EQ(QuillonNetwork::AuthValues().AuthGetParameters.find("secret77"), std::string::npos);
    const std::string uid = Uid();

    Restart();
    OpenLogin();
    Write("emailInputField", "player@mail.org");
    Write("passwordInputField", "another7");
    Submit("loginBtn");
    ASSERT_TRUE(Shows("邮箱或密码错误")) << Ui::Dump();
    EXPECT_EQ(QuillonNetwork::AuthValues().AuthGetParameters.find("another7"), std::string::npos);
    Press("确定");
    Press("passwordInputField");
    for (int i = 0; i < 8; i++) hand.Key(Key::Backspace);
    hand.Type("secret77");
    Submit("loginBtn");
    ASSERT_TRUE(Arrives("Lobby")) << Ui::Dump();
    EXPECT_EQ(Uid(), uid);

    Restart();
    Press("startGameBtn");
    ASSERT_TRUE(Arrives("Lobby")) << Ui::Dump();
    EXPECT_EQ(Uid(), uid);
}

TEST_F(EmailTest, APlayerWithoutTheTicketComesBackByAddressAndTheGuestStays) {
    ASSERT_TRUE(EntersTown());
    const std::string guest = Uid();
    Account account = service->accounts.Find(guest).value();
    account.nickname = "guest";  // the next player takes the other name
    service->accounts.Change(account);
    Restart();
    OpenLogin();
    Press("registerBtn");
    hand.Wait(0.5);
    Write("emailInputField", "player@mail.org");
    Write("passwordInputField", "secret77");
    Submit("registerBtn");
    ASSERT_TRUE(EntersTown()) << Ui::Dump();
    const std::string player = Uid();
    EXPECT_NE(player, guest);

    LoseTicket();
    Restart();
    Press("startGameBtn");
    ASSERT_TRUE(Shows("只能重新开始"));
    hand.Wait(0.5);
    hand.Look("email-way-back");
    Press("邮箱登录");
    hand.Wait(0.5);
    Write("emailInputField", "player@mail.org");
    Write("passwordInputField", "secret77");
    Submit("loginBtn");
    ASSERT_TRUE(Arrives("Lobby")) << Ui::Dump();
    EXPECT_EQ(Uid(), player);

    LoseTicket();
    Restart();
    Press("startGameBtn");
    Press("重新开始");
    ASSERT_TRUE(Arrives("Lobby")) << Ui::Dump();
    EXPECT_EQ(Uid(), guest);
}

}  // namespace
