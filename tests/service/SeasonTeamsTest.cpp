// A season's teams: founding, finding and leaving them, and the rewards of their ranking.
#include <gmock/gmock.h>

#include "engine/base/Text.h"
#include "engine/platform/SaveFiles.h"
#include "game/config/GameType.h"
#include "game/config/MoneyType.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/MailMessages.h"
#include "game/protocol/messages/SeasonTeamMessages.h"
#include "service/AccountSnapshot.h"
#include "service/answers/Season.h"
#include "service/kit/Letters.h"
#include "service/kit/Periods.h"
#include "tests/Ids.h"
#include "tests/service/HasBegun.h"
#include "tests/service/OwnService.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

struct SeasonTeamsTest : OwnService {
    std::list<Player> players;
    SeasonTeamsTest() : OwnService(monday) {}
    Player& Come(const std::string& name) {
        Player& player = players.emplace_back(*service);
        player.Begin(name);
        service->profiles.Change(player.uid, [](S2C_Login& profile) { profile.hunterLevel = 16; });
        player.Tell(C2S_PlaySceneState());
        return player;
    }
    static S2C_SeasonTeamInfo Found(Player& player, const std::string& name, int frame = 1, int emblem = 6) {
        C2S_SeasonTeamCreate request;
        request.teamName = name;
        request.teamLogoBar = frame;
        request.teamIcon = emblem;
        player.Tell(request);
        return player.Told<S2C_SeasonTeamInfo>();
    }
    static void Ask(Player& player, int team) {
        C2S_SeasonJoinTeam request;
        request.teamID = team;
        player.Tell(request);
    }
    static void Answer(Player& player, int team, const std::string& other, bool isWelcome = true) {
        C2S_SeasonAgreeJoinTeam request;
        request.teamID = team;
        request.playerUid = other;
        request.isAgree = isWelcome;
        player.Tell(request);
    }
    static S2C_SeasonTeamInfo TeamOf(Player& player) {
        player.Told<S2C_SeasonTeamInfo>();
        player.Tell(C2S_SeasonTeamInfo());
        return player.Told<S2C_SeasonTeamInfo>();
    }
    static S2C_SeasonTeamSearch Search(Player& player, const std::string& name = "") {
        C2S_SeasonTeamSearch request;
        request.teamName = name;
        player.Tell(request);
        return player.Told<S2C_SeasonTeamSearch>();
    }
    // Scores in a run. Nothing is sent to the player, since the connection may be gone by its end.
    void Score(Player& player, int score) {
        C2S_Count run;
        run.roomId = Text("run {0}", ++runs);
        run.gameType = GameType::SeasonAdventure;
        run.rewardMulArray = {5, 1, 0, 0};
        run.gameTypeOtherMessage = Text("600000|{0}", score);
        now += 600'000;
        HasBegun(*service, run, {player.uid});
        service->Step([&] {
            for (auto hear : RunHearer::All()) hear(*service, player.uid, run);
        });
    }
    int runs = 0;
    int64_t Rows(const char* table) {
        return service->database.Run(std::string("SELECT count(*) FROM ") + table)[0].Number(0);
    }
};

TEST_F(SeasonTeamsTest, AreFoundedUnderANameThatNobodyHas) {
    Player &a = Come("aaa"), &b = Come("bbb");
    for (const char* name : {"", "a", "1234567", "a|b", "<b>", "a b"})
        EXPECT_EQ(Found(a, name).rtCode, 4005) << name;
    EXPECT_EQ(Found(a, "冬狼", 6, 1).rtCode, 4001) << "an emblem is no frame";
    EXPECT_EQ(Found(a, "冬狼", 99, 6).rtCode, 4001);
    const auto team = Found(a, "冬狼");
    EXPECT_EQ(team.rtCode, ApiMessage::CreatedTeam);
    EXPECT_THAT(team.playerNameArray, ElementsAre("aaa"));
    EXPECT_EQ(team.leaderName, "aaa");
    EXPECT_NE(Found(a, "雪狼").rtCode, ApiMessage::CreatedTeam) << "one is enough";
    EXPECT_EQ(Found(b, "冬狼").rtCode, 4088);
    EXPECT_EQ(Rows("seasonTeams"), 1);

    EXPECT_THAT(Search(b, "狼").teamNameArray, ElementsAre("冬狼"));
    EXPECT_THAT(Search(b, "%").teamNameArray, IsEmpty());
    EXPECT_FALSE(Search(b, "%").playerNameArray.IsNull());
    EXPECT_EQ(Search(a).rtCode, 0) << "a player who has a team is told about it";
}

TEST_F(SeasonTeamsTest, TakeInPlayersWhoAskUntilTheyAreFull) {
    Player &a = Come("aaa"), &b = Come("bbb"), &c = Come("ccc"), &d = Come("ddd"), &e = Come("eee");
    const int team = Found(a, "冬狼").teamID;
    Answer(a, team, b.uid);
    EXPECT_THAT(TeamOf(a).playerNameArray, SizeIs(1)) << "nobody is made to come";
    for (int i = 0; i < 100; i++) Ask(b, team);
    EXPECT_THAT(a.Told<S2C_SeasonTeamMessage>().playerNameArray, ElementsAre("bbb"));
    Ask(b, team);
    EXPECT_EQ(a.Told<S2C_SeasonTeamMessage>().rtCode, 0) << "once is enough";
    EXPECT_EQ(Search(b).teamState, 1);
    Answer(b, team, b.uid);
    EXPECT_EQ(TeamOf(b).teamID, 0) << "players can't let themselves in";
    for (Player* one : {&c, &d, &e}) Ask(*one, team);

    a.Told<S2C_SeasonTeamInfo>();
    Answer(a, team, b.uid);
    EXPECT_EQ(b.Told<S2C_SeasonTeamInfo>().rtCode, ApiMessage::JoinedTeam);
    EXPECT_EQ(a.Told<S2C_SeasonTeamInfo>().rtCode, ApiMessage::Success);
    Answer(b, team, c.uid);
    EXPECT_THAT(TeamOf(a).playerNameArray, SizeIs(2)) << "only the leader lets others in";

    // Two are after the last place.
    Answer(a, team, c.uid);
    Answer(a, team, d.uid);
    a.Told<S2C_SeasonTeamMessage>();
    Answer(a, team, e.uid);
    EXPECT_EQ(a.Told<S2C_SeasonTeamMessage>().rtCode, ApiMessage::TeamIsFull);
    EXPECT_THAT(TeamOf(a).playerNameArray, ElementsAre("aaa", "bbb", "ccc", "ddd"));
    EXPECT_EQ(Search(e).teamState, 2);

    // Somebody else was faster.
    Found(e, "雪狼");
    Answer(a, team, e.uid);
    EXPECT_EQ(a.Told<S2C_SeasonTeamMessage>().rtCode, ApiMessage::IsInOtherTeam);
    EXPECT_EQ(Rows("seasonWishes"), 0);
}

TEST_F(SeasonTeamsTest, InviteFriendsAndNobodyElse) {
    Player &a = Come("aaa"), &b = Come("bbb"), &c = Come("ccc");
    const int team = Found(a, "冬狼").teamID;
    service->accounts.Befriend(a.uid, b.uid, true);
    a.Tell(C2S_SeasonTeamInviteInfo());
    EXPECT_THAT(a.Told<S2C_SeasonTeamInviteInfo>().inviteState, ElementsAre(0));
    C2S_InviteFriendIntoSeasonTeam invitation;
    for (const char* name : {"bbb", "ccc", "aaa", "nobody"}) {
        invitation.playerNickName = name;
        a.Tell(invitation);
    }
    EXPECT_THAT(c.Told<S2C_SeasonTeamMessage>().playerNameArray, IsEmpty());
    const auto told = b.Told<S2C_SeasonTeamMessage>();
    EXPECT_THAT(told.teamNameArray, ElementsAre("冬狼"));
    EXPECT_THAT(told.playerNameArray, ElementsAre("aaa"));
    a.Tell(C2S_SeasonTeamInviteInfo());
    EXPECT_THAT(a.Told<S2C_SeasonTeamInviteInfo>().inviteState, ElementsAre(1));

    Answer(c, team, "");
    EXPECT_EQ(TeamOf(c).teamID, 0);
    Answer(b, team, "");
    EXPECT_EQ(b.Told<S2C_SeasonTeamInfo>().rtCode, ApiMessage::Success);
    EXPECT_EQ(Snapshot(*service, b.uid).seasonAdventureData.teamInfo.teamID, team);
    EXPECT_TRUE(Snapshot(*service, c.uid).seasonAdventureData.teamInfo.playerNameArray.IsNull());
}

TEST_F(SeasonTeamsTest, GoOnWithoutTheirFounder) {
    Player &a = Come("aaa"), &b = Come("bbb"), &c = Come("ccc");
    const int team = Found(a, "冬狼").teamID;
    Ask(b, team);
    Answer(a, team, b.uid);
    a.link.Close();
    service->Update();
    now += 2 * day;
    EXPECT_EQ(TeamOf(b).leaderName, "aaa");
    Ask(c, team);
    now += 2 * day;
    Answer(b, team, c.uid);
    EXPECT_THAT(TeamOf(c).playerNameArray, ElementsAre("aaa", "bbb", "ccc"));
    EXPECT_EQ(TeamOf(c).leaderName, "bbb");

    for (Player* one : {&b, &c}) {
        one->Tell(C2S_SeasonTeamLeave());
        EXPECT_EQ(one->Told<S2C_SeasonTeamLeave>().rtCode, ApiMessage::Success);
        one->Tell(C2S_SeasonTeamLeave());
        EXPECT_NE(one->Told<S2C_SeasonTeamLeave>().rtCode, ApiMessage::Success);
    }
    EXPECT_THAT(Search(b).playerNameArray, ElementsAre("aaa"));
}

// The last member leaves, or the account is deleted. An invited player may hear of it too late.
TEST_F(SeasonTeamsTest, EndWithTheirLastMember) {
    Player &a = Come("aaa"), &b = Come("bbb"), &c = Come("ccc");
    service->accounts.Befriend(a.uid, b.uid, true);
    C2S_InviteFriendIntoSeasonTeam invitation;
    invitation.playerNickName = "bbb";
    const int left = Found(a, "冬狼").teamID;
    a.Tell(invitation);
    a.Tell(C2S_SeasonTeamLeave());
    Answer(b, left, "");
    EXPECT_EQ(TeamOf(b).teamID, 0);

    Found(a, "雪狼");
    a.Tell(invitation);
    service->accounts.BeginAnew(a.uid, now);
    EXPECT_EQ(Snapshot(*service, b.uid).seasonAdventureData.hasMessage, false);
    EXPECT_THAT(Search(c).teamNameArray, IsEmpty());
    EXPECT_EQ(Found(b, "雪狼").rtCode, ApiMessage::CreatedTeam);
}

TEST_F(SeasonTeamsTest, ArePaidForTheirPlaceOnceWhenTheSeasonEnds) {
    Player &a = Come("aaa"), &b = Come("bbb"), &c = Come("ccc"), &d = Come("ddd");
    Found(a, "冬狼");
    const int best = Found(b, "雪狼").teamID;
    Found(c, "夜狼");
    Ask(d, best);
    Answer(b, best, d.uid);
    Score(a, 500);
    Score(b, 600);
    a.Tell(C2S_SeasonTeamRank());
    const auto ranking = a.Told<S2C_SeasonTeamRank>();
    EXPECT_THAT(ranking.teamNameArray, ElementsAre("雪狼", "冬狼"));
    EXPECT_THAT(ranking.playerNameArray, ElementsAre("bbb|ddd", "aaa"));
    EXPECT_THAT(ranking.selfBest, ElementsAre(std::to_string(ranking.teamIDArray[1])));
    c.Tell(C2S_SeasonTeamRank());
    EXPECT_THAT(c.Told<S2C_SeasonTeamRank>().selfBest, ElementsAre(""));

    Score(a, 650);
    a.Told<S2C_MailData>();
    now += 28 * day;
    EXPECT_GT(a.Told<S2C_MailData>().mailId, 0);
    for (int i = 0; i < 3; i++) a.Tell(C2S_SeasonTeamInfo());
    auto diamonds = [&](Player& player) {
        int sum = 0;
        for (auto& letter : Letters::Of(*service, player.uid)) {
            if (letter.title.find("小队") == std::string::npos) continue;
            for (size_t i = 0; i < letter.itemData.typeArray.size(); i++)
                sum += letter.itemData.typeArray[i] == 0 ? letter.itemData.numArray[i] : 0;
        }
        return sum;
    };
    EXPECT_EQ(diamonds(a), 500);
    EXPECT_EQ(diamonds(b), 300);
    EXPECT_EQ(diamonds(c) + diamonds(d), 0) << "members who haven't played get nothing";
    for (const char* table : {"seasonTeams", "seasonMembers", "seasonWishes"}) EXPECT_EQ(Rows(table), 0);
    a.Tell(C2S_SeasonChampionTeamInfo());
    const auto champions = a.Told<S2C_SeasonChampionTeamInfo>();
    EXPECT_EQ(champions.teamName, "冬狼");
    EXPECT_THAT(champions.playerNameArray, ElementsAre("aaa"));
    EXPECT_THAT(champions.playerScore, ElementsAre(650));
}

TEST_F(SeasonTeamsTest, TheLoginThatEndsTheSeasonBringsTheLetter) {
    Player& a = Come("aaa");
    Found(a, "冬狼");
    Score(a, 500);
    now += 28 * day;
    const auto mail = Snapshot(*service, a.uid).mail;
    EXPECT_TRUE(std::ranges::any_of(mail, [](auto& letter) { return letter.title == "赛季小队奖励"; }));
}

}  // namespace
