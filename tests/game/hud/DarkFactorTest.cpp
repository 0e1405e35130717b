/*
 * Tests the choice of dark factors that precedes the fight, both as lockstep players see it and
 * through the panel itself. The lockstep tests write input records for three players, replay them
 * as each client in turn and demand equal outcomes. The panel tests start a single-player scene,
 * press buttons and check the price, the message sent and the pause. Begin and End are kept apart
 * from SetUp and TearDown because one test may go through several worlds.
 */
#include "engine/view/parts/Camera.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/Template.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/control/IInput.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/config/GameType.h"
#include "game/core/ReplayRecord.h"
#include "game/hud/factors/DarkFactorNotification.h"
#include "game/lockstep/MySimulationServerCommunicator.h"
#include "game/lockstep/Neighbours.h"
#include "game/lockstep/SyncedData.h"
#include "game/protocol/messages/VitalityMessages.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// A run that three light factors have made harder, in its first scene.
struct DarkFactorTest : AccountFixture {
    // The recording runs 300 ticks past the countdown, enough for the 50 ticks of fight that a
    // replay waits for.
    static constexpr int Ticks = 1800, Countdown = 1500;

    void SetUp() override { Begin(); }
    void TearDown() override {
        // Puts the static switches back before the base fixture goes, as they would otherwise
        // carry over into the next test.
        End();
        AccountFixture::TearDown();
    }
    void Begin() {
        // Real pictures are optional: without the variable the tests run on what is made here.
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        AccountFixture::SetUp();
        Stage::Open(Screen::InMemory(1280, 720));
        Ui::Open();
        World::Create("Camera")->AddComponent<Camera>();
        // Made in code, so the players' role can be loaded without any file.
        AssetPackage::Default().AddMade("^^Pawn.prefab", [] {
            return std::make_shared<Template>("Pawn", R"({"parts": ["LvTransform2D"]})");
        });
        run = RoomCustomDataManager::Instance();
        run->gameType = GameType::LongMap;
        run->difficulty = 1;
        run->isRoomSceneEnter = true;
        run->lightFactor = {1002, 1003, 1004};
        // A fixed seed, so that different clients and different runs start from the same factors
        // and can be compared.
        run->randomSeed = 7;
        run->syncedDataSceneName = "first";
        run->roomName = "room";
        for (int id : {1, 2, 3}) {
            auto role = std::make_shared<MyRoleData>();
            role->role = "Pawn";
            run->playerRoleDataDic[id] = role;
            run->playerNameDic[id] = Text("player {0}", id);
        }
    }
    void End() {
        ReplayRecord::ClearRecordFlag();
        MyLockvaneManager::IsNewServer = false;
        MyLockvaneManager::LoadRecordReplaySpeed = 1;
    }
    // Alone, the scene gets a simulated server. Otherwise the ticks come from the records that
    // PlayAs has stored.
    void StartScene(bool isAlone) {
        SceneObject* scene = World::Create("Scene");
        if (isAlone) scene->AddComponent<MySimulationServerCommunicator>();
        scene->AddComponent<MyLockvaneManager>();
        scene->AddComponent<CustomLockvaneManager>();
    }

    struct Said {
        int tick, player;
        const char* text;
    };
    // What one of three clients makes of what all have said. The first player leaves at this tick.
    struct Outcome {
        std::vector<int> darkFactor;
        size_t foesCards = 0;
        // Ticks that passed before the fight began to count; 0 until that moment.
        int chosenAfter = 0;
        bool operator==(const Outcome&) const = default;
    };
    // Writes the complete recording first and then starts the scene, so the replay never has to
    // wait for input.
    Outcome PlayAs(int client, const std::vector<Said>& all, int firstLeaves) {
        ReplayRecord::replayMode = ReplayMode::LOAD_REPLAY;
        MyLockvaneManager::IsNewServer = true;
        // Replays at high speed, so that the 1500 ticks of a full countdown pass in a moderate
        // number of frames.
        MyLockvaneManager::LoadRecordReplaySpeed = 100;
        run->recordLocalPlayerSelect = client;
        for (int tick = MyLockvaneManager::RunInFirstTick; tick < Ticks; tick++) {
            for (int player : {1, 2, 3}) {
                SyncedData record(static_cast<uint8_t>(player), tick, "first");
                // One bit for each player, the lowest for player 1. From firstLeaves on that bit
                // is missing, though records for player 1 are still written.
                record.activePlayer = tick < firstLeaves ? 0b111 : 0b110;
                for (const Said& said : all) {  // a client repeats it until it has heard itself
                    if (said.player != player || tick < said.tick || tick > said.tick + 5) continue;
                    // The stamp stays the same through the repeats: an answer at tick 100 carries
                    // 80 in each of the ticks 100 to 105.
                    record.inputData.AddInt(BaseInputController::LockvaneUISelectTick, said.tick - 20);
                    record.inputData.AddString(BaseInputController::LockvaneUISelect, said.text);
                }
                run->recordSyncedDataList.push_back(std::move(record));
            }
        }
        StartScene(false);
        Outcome outcome;
        // Bounded, so that a choice that never ends fails the check below instead of looping
        // forever.
        for (int frame = 0; frame < 2000 && LockvaneManager::Ticks() < 50; frame++) {
            World::Frame(0.02);
            // Taken once, in the first frame with fight ticks. If the true count is 1510 and the
            // fight has had 10, the choice took 1500.
            if (LockvaneManager::Ticks() > 0 && outcome.chosenAfter == 0)
                outcome.chosenAfter = MyLockvaneManager::TrueTicks() - LockvaneManager::Ticks();
        }
        outcome.darkFactor = run->darkFactor;
        outcome.foesCards = CustomLockvaneManager::instance()->GetEnemyFactorCardList().size() +
                            CustomLockvaneManager::instance()->GetPlayerFactorCardList().size();
        EXPECT_GE(LockvaneManager::Ticks(), 50);
        return outcome;
    }
    // Client 0 uses the world that is already there; the others tear it down and begin anew with a
    // fresh peer. On return the last client's world is still standing, so a caller that wants to
    // play again must do the same.
    Outcome PlayOnAll(const std::vector<Said>& all, int firstLeaves = Ticks) {
        std::vector<Outcome> outcomes;
        for (int client : {0, 1, 2}) {
            if (client > 0) {
                TearDown();
                peer = new SilentPeer;
                Begin();
            }
            outcomes.push_back(PlayAs(client, all, firstLeaves));
        }
        // A difference here means that clients fed with the same input have drifted apart.
        EXPECT_EQ(outcomes[0], outcomes[1]);
        EXPECT_EQ(outcomes[0], outcomes[2]);
        EXPECT_THAT(errors, IsEmpty());
        return outcomes[0];
    }

    // Fetched anew by Begin, as each world gets its own setup.
    RoomCustomDataManager* run;
};

TEST_F(DarkFactorTest, EndsByItselfWhenNobodyAnswers) {
    const Outcome outcome = PlayOnAll({{100, 2, "0_"}, {200, 3, "1_0"}});  // they aren't asked
    EXPECT_THAT(outcome.darkFactor, SizeIs(3));
    EXPECT_EQ(outcome.foesCards, 6u);
    // The answers at ticks 100 and 200 come from players 2 and 3 and change nothing, so the
    // countdown runs its full 1500 ticks.
    EXPECT_NEAR(outcome.chosenAfter, Countdown, 3);
}

TEST_F(DarkFactorTest, SurvivesALeaderWhoAnswersTwiceTalksRubbishAndLeaves) {
    // The leader's "0_" at tick 100 ends the choice, and his repetition at 110 must do no harm.
    // The factors of this run serve as the untouched set for the comparison below.
    const Outcome untouched = PlayOnAll({{100, 1, "0_"}, {110, 1, "0_"}});
    EXPECT_NEAR(untouched.chosenAfter, 100, 20);
    TearDown();
    peer = new SilentPeer;
    Begin();
    // The leader asks for new factors at positions 0 and 2, sends numbers out of range and a
    // letter, and is gone from tick 250. His "0_" at 300 no longer counts, so the choice lasts
    // until player 2 ends it at 400.
    const Outcome drawn = PlayOnAll(
        {{100, 1, "1_0$2"}, {150, 1, "1_99$-3$x$"}, {300, 1, "0_"}, {400, 2, "0_"}, {410, 2, "0_"}}, 250);
    // Position 1 was not named in the request and must keep its factor, while the set as a whole
    // has changed.
    EXPECT_EQ(drawn.darkFactor[1], untouched.darkFactor[1]);
    EXPECT_NE(drawn.darkFactor, untouched.darkFactor);
    EXPECT_NEAR(drawn.chosenAfter, 400, 20);
}

TEST_F(DarkFactorTest, TheLeaderKeepsSomeAndPaysForOthers) {
    ReplayRecord::replayMode = ReplayMode::SINGLE_PLAYER;
    // Enough for the first payment of 3, which leaves 17.
    user->strengthDataManager.curStrength = 20;
    StartScene(true);
    hand.Wait(1);
    auto* panel = UIPanelManager::GetPanel<DarkFactorNotification>();
    ASSERT_TRUE(panel && panel->IsShow());
    // The game stands still for as long as the choice is open.
    EXPECT_TRUE(MyLockvaneManager::IsPauseGame());
    hand.Look("dark-factors");
    const std::vector<int> before = run->darkFactor;
    // Selects the second factor and locks it, which sets the price at 3.
    EXPECT_TRUE(hand.Press(*panel->factorBar[1].dark->Root()->GetComponent<Widget>()));
    EXPECT_TRUE(hand.Press(*panel->shacklesbtn));
    hand.Look("dark-factors-locked");
    EXPECT_EQ(panel->consume->text, "3");

    EXPECT_TRUE(hand.Press(*panel->randombtn));
    // Pressed again before the first request has taken effect: there must still be one payment and
    // one message.
    EXPECT_TRUE(hand.Press(*panel->randombtn));  // once is enough
    hand.Wait(0.5);
    EXPECT_EQ(run->darkFactor[1], before[1]);
    EXPECT_EQ(user->strengthDataManager.curStrength, 17);
    const auto paid = peer->Sent<C2S_UseVitality>();
    ASSERT_THAT(paid, SizeIs(1));
    EXPECT_EQ(paid[0].num, 3);
    EXPECT_EQ(paid[0].type, 1);

    // One short of the price: the button can be pressed, but no second message may go out.
    user->strengthDataManager.curStrength = 2;
    EXPECT_TRUE(hand.Press(*panel->randombtn));
    hand.Wait(0.5);
    EXPECT_THAT(peer->Sent<C2S_UseVitality>(), SizeIs(1));

    // Closing the panel does not end the choice; the time button brings it back, and the enter
    // button then starts the fight.
    EXPECT_TRUE(hand.Press(*panel->closebtn));  // to look at the room
    hand.Look("dark-factors-closed");
    EXPECT_TRUE(hand.Press(*panel->timeBtn));
    EXPECT_TRUE(hand.Press(*panel->entergamebtn));
    hand.Wait(1.5);
    EXPECT_FALSE(MyLockvaneManager::IsPauseGame());
    EXPECT_FALSE(panel->IsShow());
    EXPECT_THAT(errors, IsEmpty());
}

// Opens the full list on top of the panel and then lets the start of the fight arrive as a
// message. The list must close as well, or it would cover a fight that is already running.
TEST_F(DarkFactorTest, APlayerWhoReadsThemAllSeesTheFightBegin) {
    ReplayRecord::replayMode = ReplayMode::SINGLE_PLAYER;
    StartScene(true);
    hand.Wait(1);
    auto* panel = UIPanelManager::GetPanel<DarkFactorNotification>();
    ASSERT_TRUE(panel);
    EXPECT_TRUE(hand.Press(*panel->darkfactor->moreBtn));
    // Looked up by name and kept, so the same panel can be checked again after the fight has
    // begun.
    const BaseUIPanel* all = UIPanelManager::GetPanel("FactorSeeMoreNotification");
    ASSERT_TRUE(all && all->IsShow());
    // As another player could.
    InputManager::Instance()->SetUIOtherMessage(DarkFactorNotification::EnterGame, "");
    hand.Wait(1.5);
    EXPECT_FALSE(MyLockvaneManager::IsPauseGame());
    EXPECT_FALSE(all->IsShow());
}

}  // namespace
