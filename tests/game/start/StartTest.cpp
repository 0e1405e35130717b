/*
 * Plays the way from the first start of the game to the lobby, and what can go wrong on it:
 * refused names, lost connections, lost tickets, a second device, broken content, a full disk. The
 * tests press the buttons of the real panels while service and web stand for the two servers, and
 * CutLink breaks or delays the line between game and service. Most begin with BecomeNew and
 * EnterAs. Kill and Start play a restart, in which just the saved files carry the account over.
 */
#include "engine/base/Hash.h"
#include "engine/view/Input.h"
#include "game/account/UserDataManager.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/boot/DriverConfirmNotification.h"
#include "game/boot/PackageDownloader.h"
#include "game/boot/PrivacyPolicyPanel.h"
#include "game/core/TextUtils.h"
#include "game/start/UILogin.h"
#include "game/start/channel/KpSDKManager.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/dialogs/InputFieldNotification.h"
#include "game/ui/dialogs/WarningNotification.h"
#include "service/udp/UdpFrontEnd.h"
#include "service/udp/UdpLink.h"
#include "tests/AnsweringServer.h"
#include "tests/FullDisk.h"
#include "tests/game/CutLink.h"
#include "tests/game/PlayedGame.h"
#include "tests/service/Player.h"

using namespace vobrk;

namespace {

class StartTest : public PlayedGame {
protected:
    void SetUp() override {
        // The flag is static, so a test that stopped early with the line cut would pass the cut on
        // to the next one. It is cleared before the base class sets up its game.
        CutLink::isCut = false;
        PlayedGame::SetUp();
    }
    std::unique_ptr<Link> MakeLink() override { return std::make_unique<CutLink>(*service); }

    bool Warns(const std::string& text) {
        // The answer is taken while the dialog is still open, as the text goes away with it. The
        // dialog is closed here too, so callers can go straight on to the buttons beneath it.
        bool isShown = Shows(text);
        hand.Wait(0.3);
        Press(*WarningNotification::Instance()->closeBtn);
        hand.Wait(0.5);
        return isShown;
    }
    void Shoot(const std::string& name) {
        hand.Wait(0.5);
        hand.Look(name);
    }

    static UILogin& Login() { return *UIPanelManager::GetPanel<UILogin>(); }
    static InputFieldNotification& NameDialog() {
        return *UIPanelManager::GetPanel<InputFieldNotification>();
    }
    // A first start as far as the question for a name.
    void BecomeNew() {
        // The order is that of the panels: the consent leads to the login scene, and sureBtn there
        // comes before kpsdkBtn. The name dialog opens behind the guide, so its confirm button
        // becomes active after the guide has been tapped through.
        Press(*PrivacyPolicyPanel::Instance()->agreeBtn);
        ASSERT_TRUE(Arrives("Login"));
        Press(*Login().sureBtn);
        Press(*Login().kpsdkBtn);
        ASSERT_TRUE(Comes([] { return UIPanelManager::HasPanel("InputFieldNotification"); }));
        ListenToGuide([&] { return NameDialog().confirmBtn.Object()->IsActive(); });
    }
    void ListenToGuide(const std::function<bool()>& isDone) {
        // Comes asks again and again, and each time one tap on the same spot moves the guide on
        // before isDone is looked at. So there is at least one tap, even if isDone holds from the
        // beginning.
        EXPECT_TRUE(Comes([&] {
            hand.PressAt({640, 600});
            return isDone();
        }));
    }
    void Submit(const std::string& name) {
        // The press gives the field the focus, and what an earlier try left there is deleted
        // first. Otherwise a second Submit would add its name to the refused one.
        Press(*NameDialog().inputField);
        while (!NameDialog().inputField->text.empty()) hand.Key(Key::Backspace);
        hand.Type(name);
        Press(*NameDialog().confirmBtn);
    }
    void EnterAs(const std::string& name) {
        Submit(name);
        hand.Wait(1);
        // The guide speaks again after the name is accepted, so it is tapped until the lobby is
        // there.
        ListenToGuide([] { return SceneName::IsLobby(); });
    }
    bool IsInTownAs(const std::string& name) {
        // The nickname alone is not enough: the local player must also stand in the scene.
        return Comes([&] {
            return PropertyManager::Instance()->localPlayer && UserDataManager::Instance()->Nickname == name;
        });
    }
    // The same account on another device.
    int LoginElsewhere(Player& player) {
        // Takes uid and ticket from this game's own saved values, so the login is for the same
        // account, while the did "another" makes it a different device. The ticket is stored under
        // uid + ServerKey() and is turned into one for the other player's link before use. Returns
        // the code the service answers with.
        std::string uid =
            PlayerPrefsManager::GetPlayerPrefsEncryption<std::string>(PlayerPrefsKey::LastLoginUid, "");
        AuthenticationValues stored;
        stored.Token = PlayerPrefsManager::GetPlayerPrefsEncryption<std::string>(PlayerPrefsKey::LoginTicket,
                                                                                 "", uid + ServerKey());
        player.ticket = stored.TicketFor(player.link.TakeKey({}));
        return player.Login({{"loginType", "-1"}, {"uid", uid}, {"did", "another"}});
    }
};

// As a guest, and through a channel's SDK.
class WaysInTest : public StartTest, public testing::WithParamInterface<const char*> {};
// Each WaysInTest runs twice, once with the setting "yes" and once with "no".
INSTANTIATE_TEST_SUITE_P(LoginAsGuest, WaysInTest, testing::Values("yes", "no"));

TEST_P(WaysInTest, ANewPlayerReachesTheLobbyAndComesBackWithOnePress) {
    BuildSetting::Set("LoginAsGuest", GetParam());
    Shoot("1_consent");
    BecomeNew();
    Shoot("2_name");
    // The names break one rule each. "ab" has 2 characters and "abcdefghijklmnopq" has 17, outside
    // 3 to 16; "a b!" is long enough but has a space and a sign; the last one fits in length and
    // letters but holds a forbidden word.
    for (auto [name, fault] : {std::pair("ab", "3到16"),
                               {"abcdefghijklmnopq", "3到16"},
                               {"a b!", "只能由"},
                               {"我是外挂", "不能使用的词"}}) {
        Submit(name);
        EXPECT_TRUE(Warns(fault)) << name;
    }
    EnterAs("小林_01");
    EXPECT_TRUE(IsInTownAs("小林_01"));
    Shoot("3_lobby");
    Press("settingBtn");
    EXPECT_TRUE(Shows("游戏设置"));
    hand.Wait(0.3);
    hand.Look("settings-in-the-lobby");
    // Switching the account leads back to the login scene, but the saved account stays, as the
    // welcome after the restart shows.
    Press("切换账号");
    ASSERT_TRUE(Arrives("Login"));

    Kill();
    Start();
    // Given again after the restart, before any login button is pressed.
    BuildSetting::Set("LoginAsGuest", GetParam());
    ASSERT_TRUE(Arrives("Login"));
    EXPECT_TRUE(Shows("欢迎回来"));
    hand.Wait(1);
    hand.Key(Key::Escape);  // a phone's back key
    hand.Wait(1);
    EXPECT_TRUE(IsShown("欢迎回来"));
    Shoot("4_welcome");
    Press(*Login().startGameBtn);
    ASSERT_TRUE(Arrives("Lobby"));
    EXPECT_TRUE(IsInTownAs("小林_01"));
}

TEST_F(StartTest, AnInviterIsBoundWithTheName) {
    BecomeNew();
    Player inviter(*service);
    inviter.Begin("inviter");
    // Reads the account in the service itself, so the check does not depend on what the client
    // believes.
    auto bound = [&] { return service->accounts.Find(QuillonNetwork::player().UserId)->bindCode; };
    Press("inviteBtn");
    Press("inviteInputField");
    hand.Type(inviter.uid);
    // This name belongs to the inviter already. Name and invitation are accepted or refused
    // together, so the code must not be bound yet.
    Submit("inviter");
    hand.Wait(0.5);
    EXPECT_EQ(bound(), "") << "the name is taken";
    Press(*WarningNotification::Instance()->closeBtn);
    hand.Wait(0.5);
    // The invite code is not typed again; it must have stayed in its field through the refusal.
    Submit("invited");
    hand.Wait(0.5);
    EXPECT_EQ(bound(), inviter.uid);
    const S2C_InviteRefreshView& known = UserDataManager::Instance()->inviteViewInfo;
    EXPECT_EQ(known.bindCode, inviter.uid);
    EXPECT_EQ(known.inviteCode, QuillonNetwork::player().UserId) << "the player's own code, to hand on";
}

TEST_F(StartTest, AChapterLeadsFromTheTownIntoThePlayersOwnRoom) {
    BecomeNew();
    EnterAs("abc");
    UIPanelManager::ShowPanel("GameStartNotification");
    Shoot("start-panel");
    Press("startBtn");
    ASSERT_TRUE(Arrives("Room"));
    hand.Wait(1);
    EXPECT_TRUE(QuillonNetwork::inRoom());
}

TEST_F(StartTest, AChannelLeadsBackToItsAccountWithoutATicket) {
    BuildSetting::Set("LoginAsGuest", "no");
    BecomeNew();
    EnterAs("abc");
    Kill();
    // The copy has to go as well, or the ticket could still be found there. A guest in the same
    // position has to start again, but the channel knows who the player is.
    for (const char* file : {"account.data", "account.data.copy"}) SaveFiles::Delete(file);
    Start();
    BuildSetting::Set("LoginAsGuest", "no");
    ASSERT_TRUE(Arrives("Login"));
    Press(*Login().kpsdkBtn);
    ASSERT_TRUE(Arrives("Lobby"));
    EXPECT_TRUE(IsInTownAs("abc"));
}

TEST_F(StartTest, AChannelMayAnswerLateAndTwice) {
    Press("同意");
    ASSERT_TRUE(Arrives("Login"));
    BuildSetting::Set("LoginAsGuest", "no");
    // The cast is to a reference, so it throws std::bad_cast if another manager is in use.
    auto& channel = dynamic_cast<KpSDKManager&>(*SDKController::SDKManager);
    Press("sureBtn");
    Press("点击登录");
    channel.Receive("LoginCallBack", R"({"code":2})");  // the player has closed its window
    // The answers are held back while the player logs in and the channel reports a logout. The
    // login is then out of date, and the long wait after the release gives a late failure message
    // time to appear.
    CutLink::isHeldUp = true;
    Press("点击登录");
    hand.Wait(1);
    channel.Receive("LogoutCallBack", R"({"code":0})");
    hand.Wait(1);
    CutLink::isHeldUp = false;
    hand.Wait(11);
    EXPECT_FALSE(IsShown("连接服务器失败"));

    CutLink::isHeldUp = true;
    Press("点击登录");
    World::Frame(60, 0.1);  // a call has come in
    CutLink::isHeldUp = false;
    ASSERT_TRUE(Comes([] { return UIPanelManager::HasPanel("InputFieldNotification"); }));
    // The channel answers a second time while the name dialog is already open. This must neither
    // raise an error nor disturb the dialog.
    channel.Login();
    hand.Wait(12);
    EXPECT_FALSE(IsShown("连接服务器失败"));
    ListenToGuide([&] { return NameDialog().confirmBtn.Object()->IsActive(); });
    EnterAs("abc");
    // A short cut in the lobby must heal by itself, without leading back to the login.
    CutLink::isCut = true;
    hand.Wait(2);
    CutLink::isCut = false;
    EXPECT_TRUE(Comes([] { return QuillonNetwork::CustomIsConnected(); }, 10));
    hand.Wait(1);
    EXPECT_TRUE(QuillonNetwork::insideLobby() && SceneName::IsLobby());
}

TEST_F(StartTest, ALostServerIsWaitedForAtEveryStep) {
    // The game keeps the address it started with, so the new web server must come back on the same
    // port. The number follows the last colon, as the scheme may have one too: an address ending
    // in ":8080" gives 8080.
    int port = std::stoi(web->Address().substr(web->Address().rfind(':') + 1));
    // The old server must be gone before the new one can take its port.
    web.reset();
    Press(*PrivacyPolicyPanel::Instance()->agreeBtn);
    EXPECT_TRUE(Shows("获取服务器版本失败"));
    Shoot("5_no_content");
    web = std::make_unique<WebServer>(WebServer::Settings{.content = "content", .port = port});
    Press(*DriverConfirmNotification::Instance()->confirmBtn);
    ASSERT_TRUE(Arrives("Login"));

    CutLink::isCut = true;
    Press(*Login().sureBtn);
    Press(*Login().kpsdkBtn);
    EXPECT_TRUE(Warns("连接不到服务器"));
    CutLink::isCut = false;
    Press(*Login().kpsdkBtn);
    ASSERT_TRUE(Comes([] { return UIPanelManager::HasPanel("InputFieldNotification"); }));

    // This time the line breaks while the dialog for the name is open. The game must warn and let
    // the player log in again from the beginning.
    CutLink::isCut = true;
    EXPECT_TRUE(Warns("连接不到服务器"));
    CutLink::isCut = false;
    Press(*Login().kpsdkBtn);
    ListenToGuide([&] { return NameDialog().confirmBtn.Object()->IsActive(); });
    EnterAs("abc");

    // In the lobby a lost line is not an error at once: the game says that it is trying again, and
    // must be back in the lobby after 5 seconds without a connection.
    CutLink::isCut = true;
    EXPECT_TRUE(Shows("正在尝试重连"));
    Shoot("6_reconnecting");
    hand.Wait(5);
    CutLink::isCut = false;
    EXPECT_TRUE(Comes([] { return QuillonNetwork::CustomIsConnected() && QuillonNetwork::insideLobby(); }));
    hand.Wait(1);
    EXPECT_EQ(Ui::Dump().find("正在尝试重连"), std::string::npos);
    EXPECT_TRUE(SceneName::IsLobby());
    // Data requested on entering the town must still arrive after the reconnection.
    EXPECT_TRUE(Comes([] { return UserDataManager::Instance()->newPlayerRevelData.endTime > 0; }, 5))
        << "what the town had asked for";
}

TEST_F(StartTest, AnAccountIsPlayedInOnePlaceAndOnlyWithItsTicket) {
    BecomeNew();
    EnterAs("abc");
    {
        // Lives to the end of this block, so the account is still held by the other device when
        // startGameBtn is refused below. After the block the account can be entered again.
        Player other(*service);
        // As long as this game is connected, the other device is turned away.
        EXPECT_EQ(LoginElsewhere(other), 4019);

        // The other device comes in while this one has lost its connection.
        CutLink::isCut = true;
        EXPECT_TRUE(Shows("正在尝试重连"));
        // The same login now gets another answer, and this game learns on its return that the
        // account is in use elsewhere.
        EXPECT_EQ(LoginElsewhere(other), 2001);
        CutLink::isCut = false;
        EXPECT_TRUE(Shows("账号在别处登录"));
        ASSERT_TRUE(Arrives("Login"));
        Press(*Login().startGameBtn);
        EXPECT_TRUE(Shows("该账号正在游戏中"));
        hand.Wait(0.5);
        Shoot("7_refused");
        EXPECT_TRUE(Warns("该账号正在游戏中"));
    }
    std::string uid =
        PlayerPrefsManager::GetPlayerPrefsEncryption<std::string>(PlayerPrefsKey::LastLoginUid, "");
    // Tickets are stored for each account and server, so the key is made of both.
    uid += ServerKey();
    std::string ticket =
        PlayerPrefsManager::GetPlayerPrefsEncryption<std::string>(PlayerPrefsKey::LoginTicket, "", uid);
    // The file must not hold the ticket in readable form.
    EXPECT_EQ(SaveFiles::Load("account.data")->find(ticket), std::string::npos);
    // A wrong ticket offers nothing but a new beginning. The test declines it with "取消", puts the
    // right ticket back and must reach the lobby with the old account.
    PlayerPrefsManager::SavePlayerPrefsEncryption<std::string>(PlayerPrefsKey::LoginTicket, "wrong", uid);
    Press(*Login().startGameBtn);
    ASSERT_TRUE(Shows("只能重新开始"));
    Press("取消");
    PlayerPrefsManager::SavePlayerPrefsEncryption(PlayerPrefsKey::LoginTicket, ticket, uid);
    Press(*Login().startGameBtn);
    EXPECT_TRUE(Arrives("Lobby"));
}

TEST_F(StartTest, AGuestWhoseTicketIsLostStartsAgain) {
    BecomeNew();
    EnterAs("abc");
    Kill();
    for (const char* file : {"account.data", "account.data.copy"}) SaveFiles::Delete(file);
    Start();
    ASSERT_TRUE(Arrives("Login"));
    Press(*Login().kpsdkBtn);
    ASSERT_TRUE(Shows("只能重新开始"));
    Press("重新开始");
    EXPECT_TRUE(Comes([] { return UIPanelManager::HasPanel("InputFieldNotification"); }));
}

TEST_F(StartTest, EveryServerKnowsAGuestAgain) {
    TestFolder elsewhere;
    // Puts the game in front of another server, which is a new Service on the folder data. The
    // root points there just while the service is made and asked for its key, then goes back to
    // the game's own folder, so the client keeps its saved accounts through each change. With
    // isKnown false, the server must first refuse with 5005 before the name dialog opens.
    auto goTo = [&](const std::filesystem::path& data, bool isKnown) {
        Kill();
        service.reset();
        SaveFiles::SetRoot(data);
        service = std::make_unique<Service>();
        service->Key();
        SaveFiles::SetRoot(folder.path);
        Start();
        ASSERT_TRUE(Arrives("Login"));
        // A remembered account shows the welcome with its start button; without one the login goes
        // through kpsdkBtn.
        Press(IsShown("欢迎回来") ? *Login().startGameBtn : *Login().kpsdkBtn);
        if (isKnown) return;
        EXPECT_TRUE(Warns(Utils::GetApiMessageTranslation(5005)));
        Press(*Login().kpsdkBtn);
        ASSERT_TRUE(Comes([] { return UIPanelManager::HasPanel("InputFieldNotification"); }));
        ListenToGuide([&] { return NameDialog().confirmBtn.Object()->IsActive(); });
    };
    Press("同意");
    ASSERT_TRUE(Arrives("Login"));
    {
        // As older versions kept their one guest.
        Player old(*service);
        old.Begin("here");
        AuthenticationValues login;
        login.TakeTicket(old.ticket, ServerKey());
        PlayerPrefsManager::SavePlayerPrefs(PlayerPrefsKey::ClientVisitorUid, old.uid);
        PlayerPrefsManager::SavePlayerPrefsEncryption(PlayerPrefsKey::LastLoginUid, old.uid);
        // Stored under the bare uid here, not under uid + ServerKey() as the other tests read it.
        // The game must still find the guest when it returns to this server.
        PlayerPrefsManager::SavePlayerPrefsEncryption(PlayerPrefsKey::LoginTicket, login.Token, old.uid);
        PlayerPrefsManager::SavePlayerPrefs<std::string>(PlayerPrefsKey::IsAgreeMent, "true");
    }
    // There and back and there again: the guest made elsewhere must not replace the first one, and
    // each server must bring back its own name.
    goTo(elsewhere.path, false);
    EnterAs("there");
    goTo(folder.path, true);
    EXPECT_TRUE(IsInTownAs("here"));
    goTo(elsewhere.path, true);
    EXPECT_TRUE(IsInTownAs("there"));
}

TEST_F(StartTest, WhatHasComeOfAnUpdateIsNotFetchedAgain) {
    const std::string text(1000, 'x');
    std::atomic<int> asked = 0;
    // The handler needs the server that is being constructed with it, so the pointer is filled in
    // afterwards, before the first download. It is atomic because requests may be answered on
    // another thread.
    std::atomic<AnsweringServer*> cutting = nullptr;
    AnsweringServer server([&](const AnsweringServer::Request&) {
        if (++asked == 4) cutting.load()->mostAtOnce = 0;  // from now on nothing comes through
        return text;
    });
    cutting = &server;
    server.mostAtOnce = 300;
    Manifest::File file{Sha1(text), std::ssize(text), "New.txt"};
    // Each call makes a new downloader, so what was already fetched must outlast the object that
    // fetched it.
    auto download = [&] {
        auto downloader =
            std::make_shared<PackageDownloader>("", server.url, std::vector<Manifest::File>{file});
        downloader->Begin();
        EXPECT_TRUE(Comes([&] { return downloader->IsFinished(); }));
        return downloader->Failed().empty();
    };
    // Three answers of 300 bytes bring 900 of the 1000, and the fourth request gets nothing.
    EXPECT_FALSE(download());
    server.mostAtOnce = 100;
    // Beyond 4, so the handler does not cut the line a second time.
    asked = 10;
    EXPECT_TRUE(download());
    // The missing 100 bytes take one request, from 10 to 11. Starting from nothing would take ten
    // at 100 bytes each and end at 20.
    EXPECT_EQ(asked, 11);
}

TEST_F(StartTest, ContentThatCannotBeReadIsAskedForAgain) {
    Kill();
    TestFolder offered;
    // Puts the good file in place of the broken one. The web server must publish again before the
    // game can see it.
    auto offer = [&](const std::string& name) {
        std::ifstream good("content/" + name);
        offered.Write(name, {std::istreambuf_iterator<char>(good), {}});
        web->Publish();
    };
    // Two faults that show at different times: the table is read before the login, the scene on
    // the way into the lobby.
    offered.Write("tables/MaterialConfig.txt", "no table");
    offered.Write("lobby/Lobby.scene", R"({"kids": [{"n": "Lead", "parts": ["PartOfNewerGames"]}]})");
    web = std::make_unique<WebServer>(WebServer::Settings{.content = offered.path});
    Start();
    Press("同意");
    ASSERT_TRUE(Shows("游戏版本不同"));
    offer("tables/MaterialConfig.txt");
    Press("重试");
    ASSERT_TRUE(Arrives("Login"));

    Press("sureBtn");
    Press("点击登录");
    ASSERT_TRUE(Comes([] { return UIPanelManager::HasPanel("InputFieldNotification"); }));
    ListenToGuide([&] { return NameDialog().confirmBtn.Object()->IsActive(); });
    EnterAs("abc");
    ASSERT_TRUE(Shows("游戏版本不同"));
    offer("lobby/Lobby.scene");
    Press("确定");
    ASSERT_TRUE(Arrives("Login"));
    // The account was made before the scene failed, so the player enters with it and is not asked
    // for a name again.
    Press(*Login().startGameBtn);
    EXPECT_TRUE(IsInTownAs("abc"));
}

TEST_F(StartTest, ASecondGameLeavesTheFirstOnesFolderAlone) {
    Kill();
    // The test itself holds the lock, in the place of a first game. Kill comes before it, as the
    // running game has the file locked.
    auto first = SaveFiles::Lock("game.lock");
    ASSERT_TRUE(first);
    Start();
    EXPECT_TRUE(Shows("游戏已经打开"));
    EXPECT_FALSE(IsShown("同意")) << "nothing is asked here";
    Shoot("start-second");
    // Released before the next start, which must then find the folder free.
    first.reset();
    Kill();
    Start();
    EXPECT_FALSE(Shows("游戏已经打开"));
}

TEST_F(StartTest, AFolderThatCannotBeLockedIsNotOpenInAnotherGame) {
    Kill();
    SaveFiles::Delete("game.lock");
    // Saving a file below game.lock makes a folder of that name, which cannot be opened as a lock
    // file. This must not be mistaken for another running game.
    SaveFiles::Save("game.lock/in_its_place", "");
    Start();
    Press("同意");
    EXPECT_TRUE(Arrives("Login"));
}

TEST_F(StartTest, ADiskThatTakesNothingIsTold) {
    Press("同意");
    ASSERT_TRUE(Arrives("Login"));
    FullDisk full(10);
    Press("sureBtn");
    Press("点击登录");
    // The warning must name the folder that could not be written to.
    EXPECT_TRUE(Warns(folder.path.string()));
}

TEST_F(StartTest, TheServerMayBeAnotherProgram) {
    clock.reset();
    // Port 0 lets the system choose a free one, which clients.Port() tells the game below.
    UdpFrontEnd clients(*service, "127.0.0.1", 0);
    // Declared after clients, so it is destroyed first: the jthread asks its loop to stop and
    // joins, and clients is not used after its end.
    std::jthread serving([&](std::stop_token stop) {
        while (!stop.stop_requested()) clients.Update(5);
    });
    // Replaces the peer with one that speaks UDP, before the first login opens a connection.
    QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>(std::make_unique<UdpLink>());
    BuildSetting::Set("ServerAddress", Text("127.0.0.1:{0}", clients.Port()));
    BecomeNew();
    EnterAs("abc");
    EXPECT_TRUE(IsInTownAs("abc"));
    EXPECT_TRUE(QuillonNetwork::CustomIsConnected());
}

}  // namespace
