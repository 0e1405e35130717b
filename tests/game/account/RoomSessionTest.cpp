#include "game/account/connection/TutorialMenuMgr.h"
#include "game/core/ReplayRecord.h"
#include "game/core/SceneName.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

// In the player's own room, as its leader.
struct RoomSessionTest : AccountFixture {
    void SetUp() override {
        AccountFixture::SetUp();
        RoomCustomDataManager::Instance()->Init();
        peer->State = ClientState::Joined;
        peer->currentRoom = std::make_unique<Room>();
        peer->currentRoom->Name = "here";
        peer->LocalPlayer->SetID(1);
        peer->mActors = {{1, peer->LocalPlayer}};
        peer->mMasterClientId = 1;
        TutorialMenuMgr::Instance();
    }
    // A saved run that can't be read.
    void OfferSavedRun() {
        auto& hooks = *TutorialMenuMgr::hooks;
        hooks.hasSavedRun = [] { return true; };
        hooks.loadSavedRun = [] { return false; };
        hooks.giveUpRun = [this] { givenUp++; };
        SceneName::AfterSceneUnloaded("Lobby");
        peer->State = ClientState::JoinedLobby;
        peer->insideLobby = true;
        TutorialMenuMgr::Instance()->Init();
        hand.Wait(0.5);
    }
    void GoBack() {
        for (Widget* widget : World::FindComponents<Widget>()) {
            if (widget->Owner()->name == "confirmBtn") hand.Press(*widget);
        }
    }
    int givenUp = 0;
};

TEST_F(RoomSessionTest, LooksForPlayersOfItsModeUntilItIsCancelled) {
    RoomCustomDataManager& run = *RoomCustomDataManager::Instance();
    struct Case {
        int gameType, difficulty;
        const char* config;
        int matchType;
    };
    for (const Case& one : {Case{5, 2, "", 205}, {7, 0, "side3", 703}, {7, 1, "x", 700}, {12, 1, "", 12}}) {
        run.gameType = one.gameType;
        run.difficulty = one.difficulty;
        run.gameConfig = one.config;
        run.matchingTime = 0;
        peer->sent.clear();
        hand.Wait(7);
        const auto asked = peer->Sent<C2S_Match>();
        ASSERT_GE(asked.size(), 1u);
        EXPECT_LE(asked.size(), 2u);
        EXPECT_EQ(asked[0].matchType, one.matchType);
        EXPECT_EQ(asked[0].gameId, "here");
        EXPECT_EQ(asked[0].UserList, (BaseProtocol::Strings{"u1"}));

        run.matchingTime = -1;
        peer->sent.clear();
        hand.Wait(7);
        EXPECT_TRUE(peer->Sent<C2S_Match>().empty());
        TutorialMenuMgr::Instance()->CancelMatch();
        EXPECT_TRUE(peer->Sent<C2S_Match>().at(0).isCancel);
    }
}

TEST_F(RoomSessionTest, TakesAlongAllTasksThatCanStillCount) {
    auto task = [](int id, bool isFinish, bool isReceive) {
        S2C_DailyTaskData task;
        task.taskId = id;
        task.isFinish = isFinish;
        task.isReceive = isReceive;
        return task;
    };
    constexpr int onceMore = 20005, claimed = 20006, everyRun = 100001, kills = 20004;
    user->dailyTaskDataArray = {task(everyRun, true, true), task(claimed, true, true)};
    user->seasonAdventureData.taskData.weeklyTaskData = {task(onceMore, true, false)};
    // One run, ten draws, 60 foes.
    user->fireBookInfo.newYearTaskData = {task(1, false, false), task(2, false, false),
                                          task(3, false, false)};
    TutorialMenuMgr::Instance()->SyncMyDataToRoom();
    const RoomState::Ints& tasks = RoomCustomDataManager::Instance()->playerDailyTaskDic[1];
    for (int id : {everyRun, kills, onceMore}) EXPECT_THAT(tasks, testing::Contains(id).Times(1)) << id;
    EXPECT_THAT(tasks, testing::Not(testing::Contains(claimed)));
}

TEST_F(RoomSessionTest, OffersASavedRunFirstAndGivesItUpWhenItCannotBeRead) {
    OfferSavedRun();
    GoBack();
    EXPECT_EQ(givenUp, 1);
    EXPECT_TRUE(peer->Sent<C2S_CheckUser>().empty());
}

// As when a scene of it can't be read, and everything begins again with the update.
TEST_F(RoomSessionTest, APlayerTakenOutOfALoneRunCanGoOnWithIt) {
    ReplayRecord::replayMode = ReplayMode::SINGLE_PLAYER;
    SceneName::AfterSceneUnloaded(std::string(SceneName::Scene_Login));
    TutorialMenuMgr::Disconnect();
    OfferSavedRun();
    GoBack();
    EXPECT_EQ(givenUp, 1) << "it was not even looked at";
}

TEST_F(RoomSessionTest, ASecondPressJoinsNoOtherRoom) {
    peer->State = ClientState::JoinedLobby;
    for (const char* room : {"first", "second"}) TutorialMenuMgr::Instance()->JoinRoom(room, false);
    TutorialMenuMgr::Instance()->ReconnectRoom();
    EXPECT_EQ(peer->enterRoomParamsCache.RoomName, "first");
}

TEST_F(RoomSessionTest, APlayerOnTheWayToOthersDoesNotGoOnAlone) {
    OfferSavedRun();
    TutorialMenuMgr::Instance()->JoinRoom("others", false);
    GoBack();
    EXPECT_EQ(givenUp, 0) << "it has tried the saved run";
}

}  // namespace
