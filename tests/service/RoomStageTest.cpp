// What may be written into a room and when, and what happens to its players.
#include <gmock/gmock.h>

#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "game/run/loadouts/Loadout.h"
#include "service/AccountSnapshot.h"
#include "tests/service/Gathering.h"

using namespace vobrk;

namespace {

struct RoomStageTest : Gathering, testing::Test {
    bool Takes(Player& player, const std::string& key) {
        static int count = 0;
        const Value value = ++count;
        Write(player, {{key, value}});
        return Room().Properties()[key] == value;
    }
    void Forge(const Player& player) {
        service->profiles.Change(player.uid, [](S2C_Login& profile) {
            profile.weaponSerialize = "Sword^$1^";
            profile.potionSerialize = {"Elixir", "Elixir"};
        });
    }
    std::string Forged(const std::string& uid) {
        const S2C_Login own = service->profiles.Of(uid);
        return std::string(own.weaponSerialize) + std::to_string(own.potionSerialize.size());
    }
    void ComeBack(Player& player) {
        player.link.Open("");
        player.Login({{"loginType", "-1"}, {"uid", player.uid}});
    }
    bool HasWayBack(Player& player) {
        C2S_CheckUser question;
        question.gameId = "r";
        player.Tell(question);
        return player.Told<S2C_CheckUser>().isIn;
    }
};

TEST_F(RoomStageTest, EachHasItsTime) {
    enum { gathering = 1, begun = 2, inScene = 4 };
    const std::tuple<Player*, const char*, int> rules[] = {{&*a, "Difficulty", gathering},
                                                           {&*b, "Difficulty", 0},
                                                           {&*a, "MatchingTime", gathering},
                                                           {&*a, "SyncedDataSceneName", gathering | begun},
                                                           {&*a, "EchoDreamCurrentTime", inScene},
                                                           {&*b, "EchoDreamCurrentTime", 0},
                                                           {&*a, "sceneName", 0},
                                                           {&*b, "PlayerWeapon2", gathering},
                                                           {&*a, "PlayerWeapon2", 0},
                                                           {&*a, "playerData2", 0},
                                                           {&*a, "PlayerConnectionState2", 0},
                                                           {&*a, "PlayerName50", 0},
                                                           {&*a, "DarkFactor", 0},
                                                           {&*a, "GameType", 0},
                                                           {&*a, "GameConfig", 0},
                                                           {&*a, "stepDeltaTime", 0},
                                                           {&*a, "TotalGameTicks", 0},
                                                           {&*a, "RoomName", 0}};
    auto tryAll = [&](int stage) {
        for (auto& [player, key, stages] : rules)
            EXPECT_EQ(Takes(*player, key), (stages & stage) != 0) << key << " in " << stage;
    };
    tryAll(gathering);
    Write(*a, {{"Difficulty", 0}});
    b->Bring();
    Begin();
    tryAll(begun);
    EXPECT_FALSE(Room().IsOpen());
    Write(*a, {{GamePropertyKey::IsOpen, true}});
    EXPECT_TRUE(Takes(*b, "PlayerWeapon2")) << "no scene has followed";
    b->Bring();
    a->LeadTo("Pond");
    tryAll(inScene);
    Write(*a, {{GamePropertyKey::IsOpen, true}});
    EXPECT_FALSE(Room().IsOpen()) << "nobody new joins a run";
}

TEST_F(RoomStageTest, EachBringsAllThatItsLoadoutHasAndNobodyElseDoes) {
    for (auto& [key, value] : LoadoutOf(Snapshot(*service, b->uid), "BloodMage", 0, 2).table) {
        EXPECT_TRUE(Takes(*b, key.name)) << key.name << " stands in no rule of RoomStage.cpp";
        EXPECT_FALSE(Takes(*a, key.name)) << key.name;
    }
}

// Otherwise they would pay for somebody else's choice, or couldn't begin a run.
TEST_F(RoomStageTest, PlayersWhoWereAloneChooseNothingForThoseWhoComeLater) {
    Hashtable made;
    for (const char* key : {"PlayerSelectLightFactor1", "PlayerSelectLightFactor2", "PlayerTitle50",
                            "EditorRoomCustomSetting2", "SpecialMapIntArray"})
        made[key] = 1;
    a->Ask(OperationCode::JoinGame,
           {{ParameterCode::RoomName, "another"},
            {ParameterCode::JoinMode, static_cast<uint8_t>(JoinMode::CreateIfNotExists)},
            {ParameterCode::GameProperties, made}});
    Write(*a, {{"PlayerName50", "x"}});
    b->Join("another");
    const Hashtable found = service->FindRoom("another")->Properties();
    EXPECT_TRUE(found.Contains("PlayerSelectLightFactor1"));
    EXPECT_TRUE(found.Contains("EditorRoomCustomSetting2")) << "it belongs to no player";
    EXPECT_FALSE(found.Contains("PlayerSelectLightFactor2"));
    EXPECT_FALSE(found.Contains("PlayerTitle50"));
    EXPECT_FALSE(found.Contains("PlayerName50"));
    EXPECT_FALSE(found.Contains("SpecialMapIntArray")) << "their run begins at its beginning";
}

TEST_F(RoomStageTest, ARunLeadsWhereAllCanFollow) {
    auto scene = [&] { return Room().Properties().Get("sceneName", std::string()); };
    for (const char* nowhere :
         {"Nowhere", "Lobby", "TrainingRoom1", "BeginnerGuideStage1", "LockvaneConfig"}) {
        a->LeadTo(nowhere);
        EXPECT_EQ(scene(), "") << nowhere;
    }
    a->LeadTo("Pond", {{"SelectedCardPackageCard1", std::vector{1, 2, 3}}, {"playerData2", "strong"}});
    EXPECT_EQ(scene(), "Pond");
    EXPECT_EQ(Room().Properties()["SelectedCardPackageCard1"], Value(std::vector<int>()));
    EXPECT_EQ(Room().Properties()["playerData2"], Value("")) << "it begins with what was brought";

    Write(*a, {{"sceneName", "Lanes"}, {"SyncedDataSceneName", "next"}});
    EXPECT_EQ(scene(), "Pond") << "the others may have been led on already";
    b->LeadTo("Lanes");
    EXPECT_EQ(scene(), "Pond");
    a->LeadTo("Lanes", {{"playerData2", "carried"}, {"Difficulty", 3}, {"TotalGameTicks", 1'000'000}});
    EXPECT_EQ(scene(), "Lanes");
    EXPECT_EQ(Room().Properties()["playerData2"], Value("carried"));
    EXPECT_EQ(Room().Difficulty(), 0);
    EXPECT_EQ(Room().Properties()["TotalGameTicks"], Value(0)) << "nobody is made slower than they were";
}

TEST_F(RoomStageTest, NobodyIsLedOnWithoutRest) {
    for (int scene = 0; scene < 50; scene++) a->LeadTo(scene % 2 ? "Lanes" : "Pond", {{"randomSeed", scene}});
    EXPECT_LT(Room().Properties().Get("randomSeed", 0), 25);
}

TEST_F(RoomStageTest, NobodyIsThrownOutWhoIsThereOrOnTheWay) {
    auto told = [&](int state) {
        a->LeadTo("Pond", {{"PlayerConnectionState2", state}});
        return Room().Properties().Get("PlayerConnectionState2", -1);
    };
    constexpr int thrownOut = 3;
    a->LeadTo("Pond");
    EXPECT_EQ(told(thrownOut), 0) << "still loading";
    b->link.Close();
    EXPECT_TRUE(IsIn(*b));
    EXPECT_EQ(told(thrownOut), thrownOut);
    ComeBack(*b);
    EXPECT_FALSE(HasWayBack(*b));
    b->Join("r", JoinMode::RejoinOnly);
    EXPECT_EQ(b->Hear(OperationCode::JoinGame)->returnCode, ErrorCode::JoinFailedWithRejoinerNotFound);
}

// Each player pays on getting into the run.
TEST_F(RoomStageTest, PlayersWhoNeverGetIntoARunPayNothing) {
    for (Player* player : {&*a, &*b}) {
        Forge(*player);
        player->Bring();
    }
    a->LeadTo("Pond");
    a->HasScene();
    EXPECT_EQ(Forged(a->uid) + Forged(b->uid), "1^01^0");
    b->Ask(OperationCode::Leave);
    EXPECT_EQ(Forged(a->uid) + Forged(b->uid), "1^0Sword^$1^2");
    EXPECT_FALSE(HasWayBack(*b));
    a->link.Close();
    now += 60'000;
    service->Update();
    EXPECT_EQ(Forged(a->uid), "1^0");
}

TEST_F(RoomStageTest, SeatsOfPlayersWhoAreGoneAreGivenUp) {
    b->link.Close();
    now += 9'999;
    service->Update();
    EXPECT_TRUE(IsIn(*b));
    now++;
    service->Update();
    EXPECT_FALSE(IsIn(*b));

    ComeBack(*b);
    b->Join("r");
    b->link.Close();
    ComeBack(*b);
    b->Join("another", JoinMode::CreateIfNotExists);
    EXPECT_FALSE(IsIn(*b)) << "the player is elsewhere";
}

TEST_F(RoomStageTest, PlayersWhoHaveReportedTheEndCantComeBack) {
    a->LeadTo("Pond");
    a->HasScene();
    b->HasScene();
    b->link.Close();
    ComeBack(*b);
    EXPECT_TRUE(HasWayBack(*b));
    C2S_Count result;
    result.roomId = "r";
    b->Tell(result);
    EXPECT_FALSE(HasWayBack(*b));
    b->Join("r");
    EXPECT_EQ(b->Hear(OperationCode::JoinGame)->returnCode, ErrorCode::GameClosed);
    EXPECT_TRUE(IsIn(*a));
}

TEST_F(RoomStageTest, DevelopersAreAlone) {
    auto take = [&](Player& player) {
        Write(player, {{"GameType", 1}, {"GameConfig", "SpecialEnter"}, {"Difficulty", 1}});
    };
    take(*a);
    EXPECT_EQ(Room().GameConfig(), "");
    EXPECT_EQ(Room().Difficulty(), 1) << "the rest is taken";
    b->Ask(OperationCode::Leave);
    take(*a);
    EXPECT_EQ(Room().GameConfig(), "SpecialEnter");
    EXPECT_EQ(Room().GameType(), 1);
    b->Join("r");
    EXPECT_EQ(b->Hear(OperationCode::JoinGame)->returnCode, ErrorCode::GameFull);
    EXPECT_TRUE(Takes(*a, "DarkFactor"));

    b->Ask(
        OperationCode::JoinGame,
        {{ParameterCode::RoomName, "made so"},
         {ParameterCode::JoinMode, static_cast<uint8_t>(JoinMode::CreateIfNotExists)},
         {ParameterCode::GameProperties, Hashtable{{"GameConfig", "SpecialEnter"}, {"sceneName", "Pond"}}}});
    EXPECT_EQ(service->FindRoom("made so")->GameConfig(), "");
    EXPECT_FALSE(service->FindRoom("made so")->Properties().Contains("sceneName"));
}

}  // namespace
