#include "engine/ui/InputField.h"
#include "game/account/Send.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/RunMessages.h"
#include "game/protocol/messages/SeasonTeamMessages.h"
#include "game/ui/marks/RedDotManager.h"
#include "tests/every_panel/SeasonWindow.h"
#include "tests/service/Player.h"

using namespace vobrk;

namespace {

using Window = SeasonAdventureNotification;

// Founding and joining a team, and the members' requests.
struct SeasonTeamsTest : SeasonWindow {
    std::list<Player> others;

    void SetUp() override {
        ServedTest::SetUp();
        Enter();
        OpenSeason(Uid());
        QuillonNetwork::player().SetNickName("player");
    }
    void OpenSeason(const std::string& uid) {
        service.profiles.Change(uid, [](S2C_Login& profile) { profile.hunterLevel = 16; });
    }
    Player& Come(const std::string& name) {
        Player& player = others.emplace_back(service);
        player.Begin(name);
        OpenSeason(player.uid);
        player.Tell(C2S_PlaySceneState());
        return player;
    }
    int Found(Player& player, const std::string& name, int frame, int emblem) {
        C2S_SeasonTeamCreate request;
        request.teamName = name;
        request.teamLogoBar = frame;
        request.teamIcon = emblem;
        player.Tell(request);
        return player.Told<S2C_SeasonTeamInfo>().teamID;
    }
    void Ask(Player& player, int team) {
        C2S_SeasonJoinTeam request;
        request.teamID = team;
        player.Tell(request);
        hand.Wait(0.2);
    }
    void Admit(Player& leader, const std::string& uid) {
        C2S_SeasonAgreeJoinTeam answer;
        answer.playerUid = uid;
        answer.isAgree = true;
        leader.Tell(answer);
        hand.Wait(0.2);
    }
    const S2C_SeasonTeamInfo& Team() { return user->seasonAdventureData.teamInfo; }
};

TEST_F(SeasonTeamsTest, AreFoundedLedAndLeft) {
    OpenBehindStory(Window::Team);
    hand.Look("season-teams-none");
    PressShown("createBtn");
    hand.Look("season-team-create");
    PressShown("confirmBtn");  // without a name
    PressShown("teamNameInput");
    hand.Type("冬狼");
    PressShown("confirmBtn");
    hand.Look("season-team-confirm");
    PressShown("confirmBtn");
    EXPECT_EQ(std::string(Team().teamName), "冬狼");
    EXPECT_TRUE(user->isHaveTeam && user->seasonAdventureData.isLeader);
    hand.Look("season-team-new");

    Player &b = Come("北风猎人"), &c = Come("abcdefghijklmnop");
    Ask(b, Team().teamID);
    Ask(c, Team().teamID);
    PressShown("messageBtn");
    hand.Look("season-team-messages");
    PressShown("agreeBtn");
    EXPECT_EQ(Team().playerNameArray.size(), 2u);
    PressShown("messageBtn");
    PressShown("agreeBtn");
    EXPECT_EQ(Team().playerNameArray.size(), 3u);
    hand.Look("season-team");

    service.accounts.Befriend(Uid(), Come("小雪花").uid, true);
    PressShown("invitateBtn");
    hand.Look("season-team-invite");
    PressShown("inviteBtn");
    EXPECT_EQ(others.back().Told<S2C_SeasonTeamMessage>().playerNameArray.size(), 1u);
    UIPanelManager::HidePanel("SeasonTeamInviteFriendNotification");
    hand.Wait(0.5);

    PressShown("leaveBtn");
    Agree();
    EXPECT_FALSE(user->isHaveTeam);
    hand.Look("season-teams-left");
    EXPECT_EQ(b.Told<S2C_SeasonTeamInfo>().leaderName, std::string("北风猎人"));
}

// A player with a team gets no invitations, and only its leader answers applications.
TEST_F(SeasonTeamsTest, MarkWhoCanAnswer) {
    auto isMarked = [this] {
        hand.Wait(2);  // the trees of marks are checked one after another
        return RedDotManager::GetNode("SeasonAdventure_Team_Message")->active();
    };
    Player &host = Come("host"), &leader = Come("leader");
    Found(host, "Wolves", 1, 6);
    const int team = Found(leader, "Bears", 1, 6);
    service.accounts.Befriend(host.uid, Uid(), true);
    C2S_InviteFriendIntoSeasonTeam invitation;
    invitation.playerNickName = "player";
    host.Tell(invitation);
    hand.Wait(0.2);
    EXPECT_TRUE(isMarked());

    C2S_SeasonJoinTeam request;
    request.teamID = team;
    Send(request);
    hand.Wait(0.2);
    Admit(leader, Uid());
    EXPECT_EQ(Team().teamID, team);
    EXPECT_FALSE(isMarked());

    Ask(Come("guest"), team);
    EXPECT_FALSE(isMarked());
    leader.Tell(C2S_SeasonTeamLeave());
    hand.Wait(0.2);
    EXPECT_TRUE(user->seasonAdventureData.isLeader && isMarked());
}

TEST_F(SeasonTeamsTest, AreJoinedAndRanked) {
    const char* names[] = {"冬狼", "雪原之歌", "Wolves", "四海一家", "夜行者", "极光"};
    for (int i = 0; i < 6; i++) {
        Player& founder = Come("猎人" + std::to_string(i + 1));
        const int team = Found(founder, names[i], 1 + i % 5, 6 + i);
        for (int mate = 0; mate < i % 4; mate++) {
            Player& player = Come("雪原上最后一位会唱歌的老猎" + std::to_string(10 * i + mate));
            Ask(player, team);
            Admit(founder, player.uid);
        }
    }
    service.database.Run("UPDATE seasonMembers SET score = 12345 - rowid * 500");
    OpenBehindStory(Window::Team);
    hand.Look("season-teams");
    PressShown("joinBtn");
    PressShown("flushBtn");
    hand.Look("season-teams-asked");
    PressShown("rankBtn");
    hand.Look("season-team-rank");
}

}  // namespace
