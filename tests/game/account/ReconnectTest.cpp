#include "game/account/connection/ReconnectManager.h"

#include "game/account/connection/LastRoom.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/core/ReplayRecord.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/RunMessages.h"
#include "game/ui/dialogs/WarningNotification.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

class ReconnectTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        QuillonNetwork::CustomInit();
        QuillonNetwork::IsReconnectMasterServer = true;
        SceneName::AfterSceneUnloaded("Lobby");
        QuillonNetwork::QuillonServerSettings = ServerSettings{"nowhere"};
        QuillonNetwork::ConnectUsingSettings("1");
        ReconnectManager::Instance()->Init();
        hand.Wait(0.1);
        peer->sent.clear();
        peer->connects = 0;
    }
    bool ShowsNotice() { return Ui::Dump().find("正在尝试重连") != std::string::npos; }
};

TEST_F(ReconnectTest, TriesAtOnceThenEveryTwoSecondsUntilItSucceeds) {
    peer->isReachable = false;
    auto fail = [&] {
        peer->Disconnect();
        hand.Wait(0.05);
    };
    fail();
    EXPECT_EQ(peer->connects, 1);
    EXPECT_TRUE(ShowsNotice());
    EXPECT_TRUE(user->disconnectInLobby);
    for (double pause : {1, 2, 2, 2}) {
        fail();
        int before = peer->connects;
        hand.Wait(pause - 0.3);
        EXPECT_EQ(peer->connects, before) << pause;
        hand.Wait(0.5);
        EXPECT_EQ(peer->connects, before + 1) << pause;
    }
    EXPECT_TRUE(WarningNotification::Instance()->dataList.empty());

    peer->isReachable = true;
    fail();
    hand.Wait(3);
    EXPECT_FALSE(ShowsNotice());
    ASSERT_EQ(peer->Sent<C2S_PlaySceneState>().size(), 1u);
    EXPECT_EQ(peer->Sent<C2S_PlaySceneState>()[0].type, 0);
    peer->connects = 0;
    fail();
    EXPECT_EQ(peer->connects, 1);
}

TEST_F(ReconnectTest, APlayerBackFromALoneRunIsToldThenAndReconnectsAtOnce) {
    ReplayRecord::replayMode = ReplayMode::SINGLE_PLAYER;
    peer->isReachable = false;
    for (int i = 0; i < 4; i++) {
        peer->Disconnect();
        hand.Wait(9);
    }
    peer->Disconnect();
    hand.Wait(1);
    EXPECT_FALSE(ShowsNotice());
    const int before = peer->connects;
    ReplayRecord::ClearRecordFlag();
    hand.Wait(0.1);
    EXPECT_TRUE(ShowsNotice());
    EXPECT_EQ(peer->connects, before + 1);
}

TEST_F(ReconnectTest, ARoomThatIsGoneIsNamedAndAnExplicitEndIsFinal) {
    peer->isReachable = false;
    peer->Disconnect();
    hand.Wait(0.5);
    QuillonNetwork::Deliver(&QlnBehaviour::OnQuillonJoinRoomFailed, int16_t{32765}, "");
    hand.Wait(1);
    EXPECT_NE(Ui::Dump().find("房间已满"), std::string::npos);
    EXPECT_FALSE(ShowsNotice());

    TutorialMenuMgr::Disconnect();
    peer->connects = 0;
    peer->Disconnect();
    hand.Wait(40);
    EXPECT_EQ(peer->connects, 0);
}

TEST_F(ReconnectTest, APlayerWhoIsNotLetInAgainCanLeave) {
    S2C_Login refusal;
    refusal.rtCode = 5002;
    Receive(refusal);
    hand.Wait(0.5);
    EXPECT_TRUE(WarningNotification::IsShown(Utils::GetApiMessageTranslation(5002)));
    EXPECT_TRUE(hand.Press(*WarningNotification::Instance()->closeBtn));
    hand.Wait(1);
    EXPECT_EQ(peer->State, ClientState::Disconnected);
}

TEST_F(ReconnectTest, TheLastRoomIsOfferedWhileItLasts) {
    TutorialMenuMgr::Instance()->Init();
    EXPECT_TRUE(peer->Sent<C2S_CheckUser>().empty());
    // As an older version left it.
    PlayerPrefsManager::SavePlayerPrefs<std::string>(PlayerPrefsKey::LastJoinRoomName, "room1");
    TutorialMenuMgr::Instance()->Init();
    ASSERT_EQ(peer->Sent<C2S_CheckUser>().size(), 1u);
    EXPECT_EQ(peer->Sent<C2S_CheckUser>()[0].gameId, "room1");
    S2C_CheckUser reply;
    reply.isIn = true;
    Receive(reply);
    hand.Wait(0.5);
    EXPECT_NE(Ui::Dump().find("你还在一个房间里"), std::string::npos);
    EXPECT_EQ(LastRoom::Name(), "room1");
    peer->LocalPlayer->UserId = "u2";
    EXPECT_EQ(LastRoom::Name(), "") << "it is another account's";
    peer->LocalPlayer->UserId = "u1";
    reply.isIn = false;
    Receive(reply);
    EXPECT_EQ(LastRoom::Name(), "");
}

}  // namespace
