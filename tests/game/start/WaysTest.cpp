#include "game/account/UserDataManager.h"
#include "tests/game/start/PartyTest.h"

using namespace vobrk;

namespace {

// The invitation's question stays behind in the town.
TEST_F(PartyTest, AnInvitationAnsweredLateLeadsNobodyOutOfARun) {
    MakeRoom(0, "Room");
    InviteTheGame();
    ASSERT_TRUE(Shows("接受邀请"));
    TutorialMenuMgr::Instance()->JoinOrCreateRoomInLobbyScene(0, 0, "");
    ASSERT_TRUE(Comes([] { return QuillonNetwork::inRoom(); }));
    hand.Wait(0.5);
    TutorialMenuMgr::Instance()->EnterGameInRoom("Pond");
    ASSERT_TRUE(Arrives("Pond"));
    hand.Wait(1);
    EXPECT_FALSE(IsShown("接受邀请"));
    TryPress("接受邀请");
    TutorialMenuMgr::Instance()->JoinRoom("den", false);
    TutorialMenuMgr::Instance()->ReconnectRoom();
    hand.Wait(5);
    EXPECT_EQ(SceneName::current(), "Pond");
    EXPECT_GT(MyLockvaneManager::TrueTicks(), 100);
}

TEST_F(PartyTest, NobodyLeavesTheirOwnRoomForOneThatTakesNoMorePlayers) {
    MakeRoom(0, "Room");
    TutorialMenuMgr::Instance()->JoinOrCreateRoomInLobbyScene(GameType::LongMap, 0, "");
    ASSERT_TRUE(Comes([] { return SceneName::IsRoomScene() && Plays(); }));
    hand.Wait(1);
    const std::string own = QuillonNetwork::room()->Name;
    auto open = [&](bool isOpen) {
        first->Ask(OperationCode::SetProperties,
                   {{ParameterCode::Properties, Hashtable{{GamePropertyKey::IsOpen, isOpen}}}});
    };
    open(false);
    InviteTheGame();
    Press("接受邀请");
    EXPECT_TRUE(Comes([] { return IsShown("ApiMessage/4003"); }, 3));
    hand.Wait(3);
    EXPECT_TRUE(QuillonNetwork::room() && QuillonNetwork::room()->Name == own);
    open(true);
    InviteTheGame();
    Press("接受邀请");
    EXPECT_TRUE(Meets()) << Ui::Dump();
}

TEST_F(PartyTest, APlayerWhoStaysCanStartAtOnceWhenTheLeadersConnectionBreaks) {
    ASSERT_NO_FATAL_FAILURE(Gather(0, "Room"));
    EXPECT_FALSE(TryPress("startBtn"));
    first.reset();
    EXPECT_TRUE(Comes([&] { return TryPress("startBtn"); }, 1));
    Press("enterBtn");
    EXPECT_TRUE(Comes([] { return !SceneName::IsRoomScene(State().curScene); }, 5));
}

TEST_F(PartyTest, TheWayBackIsOfferedOnce) {
    ASSERT_NO_FATAL_FAILURE(ReachMap());
    Kill();
    Start();
    ASSERT_TRUE(EntersTown());
    ShortenRun("LongMapFirst");
    ASSERT_TRUE(Shows("你还在一个房间里"));
    S2C_CheckUser late;  // what was asked at the login
    late.isIn = true;
    NetSystemManager::OnEvent(EventCode::ReceiveServerData, NetSystemManager::GetProtocolBytes(late), 0);
    Press("确定");
    ASSERT_TRUE(TogetherComes([] { return SceneName::current().starts_with("Short") && Plays(); }));
    hand.Wait(1);
    EXPECT_FALSE(IsShown("你还在一个房间里"));
}

// Each land costs vitality once, not each of its rooms.
TEST_F(PartyTest, TheCostOfALandIsToldInItsFirstRoom) {
    ShortenRun("LongMapFirst", 1);
    ASSERT_NO_FATAL_FAILURE(Gather(1, "RoomFactor"));
    FirstDecides([] {
        RoomProperties paid;
        paid.Set(&RoomState::isRoomSceneEnter, true);
        paid.Publish();
        State().SetScene("LongMapFirst", true);
    });
    EXPECT_TRUE(TogetherComes([] { return IsShown("消耗体力 5"); })) << Ui::Dump();
    ASSERT_TRUE(TogetherComes([] { return Plays() && !IsShown("消耗体力 5"); }));
    const int left = UserDataManager::Instance()->strengthDataManager.curStrength;
    FirstDecides([] { State().EnterNode({1, 1, "ShortC", ""}, State().syncedDataSceneName); });
    ASSERT_TRUE(TogetherComes([] { return SceneName::current() == "ShortC" && !SceneLoader::IsLoading(); }));
    EXPECT_FALSE(TogetherComes([] { return IsShown("消耗体力"); }, 2));
    EXPECT_EQ(UserDataManager::Instance()->strengthDataManager.curStrength, left);
}

}  // namespace
