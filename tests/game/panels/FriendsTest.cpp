#include "engine/ui/Canvas.h"
#include "game/core/SceneName.h"
#include "game/panels/friends/FriendListSubPanel.h"
#include "game/panels/friends/JoinRoomNotification.h"
#include "game/protocol/messages/FriendMessages.h"
#include "game/protocol/messages/RoomMessages.h"
#include "game/protocol/messages/SeasonTeamMessages.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/dialogs/ConfirmNotification.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

class FriendsTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        list = World::Instantiate("^^FriendList.prefab", Canvas::Master().Owner());
        list->GetComponent<Widget>()->SetRect(60, 80, 400, 560);
        list->SetActive(false);
        panel = list->AddComponent<FriendListSubPanel>();
        peer->isSecure = true;
    }
    void Gather() {
        peer->State = ClientState::Joined;
        peer->currentRoom = std::make_unique<Room>();
        peer->currentRoom->Name = "ours";
        SceneName::AfterSceneUnloaded("Room");
    }
    void Find(std::vector<FriendInfo> friends) {
        QuillonNetwork::Friends = std::move(friends);
        QuillonNetwork::Deliver(&QlnBehaviour::OnUpdatedFriendList);
        hand.Wait(0.1);
    }
    static FriendInfo Friend(const std::string& name, UserState state, const std::string& room = "") {
        return {name, name, static_cast<int>(state), room, "10000", "12000"};
    }
    // An element in the row of this friend.
    Widget* In(const std::string& name, const std::string& element) {
        for (Widget* widget : World::FindComponents<Widget>()) {
            if (widget->text != name || !widget->ParentWidget()) continue;
            return widget->ParentWidget()->Owner()->Find(element)->GetComponent<Widget>();
        }
        return nullptr;
    }
    bool CanInvite(const std::string& name) { return In(name, "friendInviteBtn")->Owner()->IsActive(); }

    SceneObject* list = nullptr;
    FriendListSubPanel* panel = nullptr;
};

TEST_F(FriendsTest, InvitesOnlyFriendsWhoCanCome) {
    Gather();
    panel->Show();
    hand.Wait(0.1);
    hand.Look("friends-none");
    EXPECT_TRUE(UserDataManager::IsNeedFindFriend);
    const std::vector all{Friend("晨星", UserState::online),
                          Friend("远山的猎人", UserState::inRoom, "theirs"),
                          Friend("邻座", UserState::inRoom, "ours"),
                          Friend("铁匠老王", UserState::playing, "x"),
                          Friend("十六个字的名字也要放得下才行啊", UserState::matching, "y"),
                          Friend("夜归人", UserState::offline)};
    Find(all);
    hand.Look("friends");
    std::string invitable;
    for (const FriendInfo& player : all) {
        Find({player});
        invitable += CanInvite(player.Name) ? "+" : "-";
    }
    EXPECT_EQ(invitable, "++----");
    Find(all);
    EXPECT_TRUE(hand.Press(*In("晨星", "friendInviteBtn")));
    Find(all);
    hand.Look("friends-invited");
    EXPECT_EQ(In("晨星", "friendInviteBtn")->text, "已邀请");
    EXPECT_FALSE(hand.Press(*In("晨星", "friendInviteBtn")));

    RoomCustomDataManager::Instance()->matchingTime = 0;
    Find(all);
    EXPECT_FALSE(CanInvite("晨星"));
    panel->Hide();
    EXPECT_FALSE(UserDataManager::IsNeedFindFriend);
}

TEST_F(FriendsTest, DeletesTheFriendWhoseRowWasChosen) {
    panel->Show();
    Find({Friend("甲", UserState::offline), Friend("乙", UserState::online)});
    EXPECT_TRUE(hand.Press(*In("甲", "friendHeadIconImage")));
    EXPECT_TRUE(hand.Press(*In("乙", "friendHeadIconImage")));
    EXPECT_FALSE(In("甲", "deletbtn")->Owner()->IsActive());
    EXPECT_FALSE(UserDataManager::IsNeedFindFriend);
    hand.Wait(0.1);
    hand.Look("friends-delete");
    // An answer that was already on its way.
    Find(
        {Friend("丙", UserState::online), Friend("甲", UserState::offline), Friend("乙", UserState::online)});
    EXPECT_TRUE(hand.Press(*In("乙", "deletbtn")));
    hand.Wait(0.5);
    hand.Look("friends-question");
    EXPECT_TRUE(hand.Press(*UIPanelManager::GetPanel<ConfirmNotification>()->confirmBtn));
    EXPECT_EQ(peer->Sent<C2S_DeleteFriend>().at(0).friend_, "乙");
    EXPECT_TRUE(UserDataManager::IsNeedFindFriend);
}

TEST_F(FriendsTest, AsksAnotherPlayerByName) {
    panel->Show();
    hand.Wait(0.1);
    EXPECT_TRUE(hand.Press(*list->Find("addFriendBtn")->GetComponent<Widget>()));
    hand.Wait(0.5);
    hand.Look("friends-add");
    BaseUIPanel* dialog = UIPanelManager::GetPanel("AddFriendNotification");
    auto press = [&](const std::string& name) {
        return hand.Press(*dialog->Owner()->Find("Plate/" + name)->GetComponent<Widget>());
    };
    EXPECT_TRUE(press("btn"));  // no name yet
    EXPECT_TRUE(press("inputField"));
    hand.Type("晨星");
    EXPECT_TRUE(press("btn"));
    const auto sent = peer->Sent<C2S_FriendAdd>();
    ASSERT_EQ(sent.size(), 1);
    EXPECT_EQ(sent[0].targetName, "晨星");
    EXPECT_FALSE(dialog->IsShow());
}

TEST_F(FriendsTest, AsksForTheRoomBehindACode) {
    InputField::copied = [] { return std::string("87654321"); };
    UIPanelManager::ShowPanel("JoinRoomNotification", std::string("12345678"));
    auto& dialog = *UIPanelManager::GetPanel<JoinRoomNotification>();
    hand.Wait(0.3);
    EXPECT_EQ(dialog.inputText->text, "");
    hand.Wait(0.5);
    hand.Look("join-room");
    auto join = [&](const std::string& code) {
        dialog.inputText->SetText(code);
        EXPECT_TRUE(hand.Press(*dialog.searchroomBtn));
        return peer->Sent<C2S_JoinRoom>().size();
    };
    EXPECT_EQ(dialog.inputText->text, "87654321");
    EXPECT_EQ(join(""), 0);
    EXPECT_EQ(join("12345678"), 0);
    hand.Look("join-room-own");
    EXPECT_EQ(join("87654321"), 1);
    peer->State = ClientState::JoinedLobby;
    S2C_JoinRoom reply;
    reply.rtCode = 4004;
    reply.gameID = "gone";
    Receive(reply);
    EXPECT_EQ(peer->State, ClientState::JoinedLobby);
    reply.rtCode = 2001;
    reply.gameID = "theirs";
    Receive(reply);
    EXPECT_EQ(peer->enterRoomParamsCache.RoomName, "theirs");
    EXPECT_FALSE(peer->enterRoomParamsCache.CreateIfNotExists);

    for (const char* copied : {"1234567", "123456789", "12a45678"}) {
        static std::string text;
        text = copied;
        InputField::copied = [] { return text; };
        UIPanelManager::ShowPanel("JoinRoomNotification", std::string());
        hand.Wait(0.8);
        EXPECT_EQ(dialog.inputText->text, "") << copied;
    }
    hand.Look("join-room-outside");
    InputField::copied = nullptr;
}

TEST_F(FriendsTest, ListsTheTeamApartFromTheFriends) {
    panel->Show();
    Find({Friend("甲", UserState::offline)});
    EXPECT_TRUE(hand.Press(*list->Find("FriendListType2")->GetComponent<Widget>()));
    EXPECT_EQ(peer->Sent<C2S_SeasonTeammateListInfo>().size(), 1);
    S2C_SeasonTeammateListInfo team;
    team.rtCode = 2001;
    using Texts = std::vector<BaseProtocol::String>;
    team.playerNickNameArray = Texts{"队长", "队员"};
    team.playerUserIdArray = team.headIconArray = team.headFrameArray = team.playerRoomName = Texts{"1", "2"};
    team.playerState = std::vector{0, 1};
    Receive(team);
    Find({Friend("甲", UserState::offline)});  // was on its way
    hand.Look("friends-team");
    EXPECT_TRUE(In("队员", "friendNameText"));
    EXPECT_FALSE(In("甲", "friendNameText"));
    EXPECT_TRUE(hand.Press(*list->Find("FriendListType1")->GetComponent<Widget>()));
    hand.Wait(0.1);
    EXPECT_TRUE(In("甲", "friendNameText"));
}

}  // namespace
