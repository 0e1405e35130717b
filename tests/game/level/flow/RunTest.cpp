#include <gmock/gmock.h>

#include "engine/base/InTick.h"
#include "game/battle/Notices.h"
#include "game/battle/control/GameConsole.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/objects/LegalPosition.h"
#include "game/config/GameType.h"
#include "game/config/tables/Scenes.h"
#include "game/config/tables/Spawns.h"
#include "game/level/tasks/BaseDailyTask.h"
#include "game/lockstep/AstarFindNode.h"
#include "game/lockstep/SyncTimer.h"
#include "tests/game/level/RunTest.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

TEST_F(RunTest, GoesFromStageToStageAndIsWonAfterTheLast) {
    AddStage("Stage_01", R"(["NextScene", "Stage_02"], ["AutoChangeScene", "5000"])");
    AddStage("Stage_02", R"(["AutoChangeScene", "5000"])");
    Enter("Stage_01");
    InTick([] { Hero().health->SetCurHP(60); });
    Kill(Spawn({3, 0}), 1);
    EXPECT_EQ(ProcessManager::Instance()->countDic[1][ProcessManager::Kills], 1);

    WaitFor("Stage_02");
    EXPECT_THAT(run->finishSceneName, ElementsAre("Stage_01"));
    EXPECT_EQ(Hero().health->curHP(), 60);
    EXPECT_EQ(ProcessManager::Instance()->countDic[1][ProcessManager::Kills], 1);
    EXPECT_THAT(ends, IsEmpty());

    PlayFor(5);
    EXPECT_THAT(ends, ElementsAre(true));
    EXPECT_THAT(settled, ElementsAre(false));
    Kill(Hero(), 0);
    PlayFor(5);
    EXPECT_THAT(ends, ElementsAre(true));
    EXPECT_FALSE(ProcessManager::Instance()->isGameOver());
    EXPECT_EQ(SceneName::current(), "Stage_02");
}

// The player who decides for all leaves before the room hears of the next stage.
TEST_F(RunTest, GoesOnOnceIfTheDecidingPlayerLeavesAtThatMoment) {
    AddStage("Stage_01", R"(["NextScene", "Stage_02"], ["AutoChangeScene", "3000"])");
    AddStage("Stage_02", "");
    run->level = 1;
    Enter("Stage_01");
    auto& players = const_cast<std::vector<std::shared_ptr<LvPlayerInfo>>&>(LockvaneManager::Players());
    auto leader = std::make_shared<LvPlayerInfo>();
    leader->id = leader->trueIndex = 2;
    players.insert(players.begin(), leader);
    PlayFor(3);
    EXPECT_EQ(SceneName::current(), "Stage_01");
    players.erase(players.begin());
    WaitFor("Stage_02");
    EXPECT_EQ(run->level, 2);
}

TEST_F(RunTest, AGateOpensWhereTheLastOfAllWavesFell) {
    LoadRows<BigAIBornItemConfig>(
        {{{"ID", "Wave_01a"}, {"Type", "1"}, {"PrefabName", "^^Slime.prefab"}, {"Num", "2"}}});
    LoadRows<BigAIBornConfig>({{{"ID", "Wave_01"},
                                {"LifeType", "1"},
                                {"BornTime", "2"},
                                {"Probability", "1000"},
                                {"BigAIBornItemConfig", "Wave_01a"}}});
    AddStage("Stage_01", R"(["NextScene", "Stage_02"])", R"(,
        {"n": "Waves", "at": [5000, 0], "parts": ["BuilderCreateSerializeData", "LvFollowTransform2D", "BigAIBornItem"],
         "data": [["BigAIBornConfig", "Wave_01"]], "kids": [{"n": "1", "parts": ["LvFollowTransform2D"]}]},
        {"n": "Clean", "parts": ["BuilderCreateSerializeData", "LvTransform2D", ["BaseTrigger", {"triggerType": 7}]],
         "data": [["PropertyHolderKey", {"os": ["Waves"]}]]})");
    AddStage("Stage_02", "");
    Enter("Stage_01");
    LvVector2 fallen;
    for (int wave = 0; wave < 2; wave++) {
        auto slimes = PropertyManager::Instance()->GetHolders("Slime");
        std::erase_if(slimes, [](PropertyHolder* slime) { return slime->isDead(); });
        ASSERT_EQ(slimes.size(), 2u);
        for (PropertyHolder* slime : slimes) {
            EXPECT_FALSE(TheGate());
            fallen = slime->lvTransform2D()->position();
            Kill(*slime, 1);
            PlayFor(2);
        }
    }
    ASSERT_TRUE(TheGate());
    const LvVector2 place = TheGate()->lvTransform2D()->position();
    EXPECT_LE(LvVector2::Distance(place, fallen), 3);
    PlayFor(2);
    EXPECT_FALSE(TriggerManager::instance()->IsChangeScene());

    InTick([&] { Hero().lvTransform2D()->SetPosition(place); });
    PlayFor(1);
    EXPECT_EQ(SceneName::current(), "Stage_01");  // first they vanish in the gate
    WaitFor("Stage_02");
}

TEST_F(RunTest, AGateTakesPlayersWhoStoodThereOnlyWhenTheyComeBack) {
    AddStage("Stage_01", R"(["NextScene", "Stage_02"])");
    AddStage("Stage_02", "");
    Enter("Stage_01");
    const LvVector2 place = Hero().pos();
    InTick([&] { TriggerManager::CreateWarpGate(place, true); });
    PlayFor(5);
    ASSERT_TRUE(TheGate());
    EXPECT_FALSE(TriggerManager::instance()->IsChangeScene());
    for (const LvVector2& next : {place + LvVector2(4, 0), place}) {
        InTick([&] { Hero().lvTransform2D()->SetPosition(next); });
        PlayFor(FP::Half);
    }
    EXPECT_TRUE(TriggerManager::instance()->IsChangeScene());
}

// Poison would go on working in the gate, and while players choose rewards.
TEST_F(RunTest, APlayerInAGateIsSafe) {
    AddStage("Stage_01", "");
    Enter("Stage_01");
    InTick([] { Hero().SetDisappear(true); });
    Kill(Hero(), 0);
    EXPECT_FALSE(Hero().isDead());
}

TEST_F(RunOfTwo, AGateDoesNotTakeAPlayerWhoIsRevivedInIt) {
    AddStage("Stage_01", R"(["NextScene", "Stage_02"])");
    AddStage("Stage_02", "");
    Enter("Stage_01");
    auto put = [&](const LvVector2& place) {
        InNextTick([&] { Player(1).lvTransform2D()->SetPosition(place); });
        Ticks(FP::Half);
    };
    const LvVector2 place(5, 3);
    put(place);
    InNextTick([&] {
        Player(1).DestroyProperty(false, false);
        TriggerManager::CreateWarpGate(place, true);
    });
    Ticks(3);
    InNextTick([] { Player(1).Reborn(true, true); });
    Ticks(1);
    EXPECT_FALSE(Player(1).isDisappear());
    put(place + LvVector2(4, 0));
    put(place);
    EXPECT_TRUE(Player(1).isDisappear());
}

TEST_F(RunTest, AnAreaIsShutUntilItsEnemiesAreDead) {
    AddStage("Stage_01", "", R"(,
        {"n": "Guard", "at": [5000, 0],
         "parts": ["LvFollowTransform2D", ["MapEditorPrefabInit", {"prefabInitId": "^^Slime.prefab"}]]},
        {"n": "Bars", "layer": 0, "at": [7500, 500],
         "parts": ["LvTransform2D", ["LvBoxCollider2D", {"size": [1000, 1000]}]]},
        {"n": "Area", "layer": 24, "at": [3000, 0], "parts": ["BuilderCreateSerializeData", "LvTransform2D",
            "FastPhysicsItem", ["OnceTrigger", {"triggerType": 6, "triggerWay": 1}]],
         "data": [["PropertyHolderKey", {"os": ["Guard"]}], ["CreateObjArray", {"os": ["Bars"]}]]})");
    Enter("Stage_01");
    EXPECT_FALSE(World::Find("Bars"));
    InTick([] { Hero().lvTransform2D()->SetPosition({3, 0}); });
    PlayFor(1);
    const LvVector2 place(FP(15) / 2, FP::Half);
    EXPECT_TRUE(World::Find("Bars"));
    EXPECT_EQ(AstarFindNode::GetPosArea(place), 0u);  // the bars block the way

    EXPECT_FALSE(World::Find("Guard"));  // the placeholder is gone
    Kill(*PropertyManager::Instance()->GetHolder("Slime"), 1);
    PlayFor(1);
    EXPECT_FALSE(World::Find("Bars"));
    EXPECT_NE(AstarFindNode::GetPosArea(place), 0u);
}

TEST_F(RunTest, IsLostWhenAllAreDeadAndNobodyComesBackInTime) {
    AddStage("Stage_01", R"(["NextScene", "Stage_02"])");
    Enter("Stage_01");
    Kill(Hero(), 0);
    PlayFor(FP::EN1 * 2);
    InTick([] { Hero().Reborn(true, true); });
    PlayFor(1);
    EXPECT_THAT(ends, IsEmpty());

    Kill(Hero(), 0);
    PlayFor(1);
    EXPECT_THAT(ends, ElementsAre(false));
    EXPECT_TRUE(ProcessManager::Instance()->isGameOver());
}

TEST_F(RunTest, TheLastPlayerAliveHasWonAFightAmongPlayers) {
    AddStage("Stage_01", R"(["GameMode", "PKMode"])");
    AddTemplate("^^Rival.prefab", Entity(8, "Hero", ""));
    Enter("Stage_01");
    PropertyHolder& rival = Spawn({3, 0}, "^^Rival.prefab", 2);
    ProcessManager& game = *ProcessManager::Instance();
    game.livePlayer.insert(2);
    EXPECT_NE(Hero().Owner()->layer, rival.Owner()->layer);
    EXPECT_TRUE(Hero().IsTarget(0, rival.Owner(), nullptr));
    constexpr int champion = 40004;
    const auto won = AchievemenetTaskUtil::GetTask(champion), lost = AchievemenetTaskUtil::GetTask(champion);
    won->Init(1);
    lost->Init(2);

    Kill(rival, 1);
    EXPECT_EQ(won->num, 1);
    EXPECT_EQ(lost->num, 0);
    EXPECT_EQ(game.countDic[1][ProcessManager::Kills], 1);
    EXPECT_EQ(game.countDic[2][ProcessManager::Deaths], 1);
    EXPECT_TRUE(Hero().health->isInvincible);
    PlayFor(2);
    EXPECT_TRUE(TheGate());
    EXPECT_THAT(ends, IsEmpty());
}

TEST_F(RunTest, APlayerKilledByTheirOwnFireHasLostToTheOther) {
    AddStage("Stage_01", R"(["GameMode", "PKMode"])");
    AddTemplate("^^Rival.prefab", Entity(8, "Hero", ""));
    Enter("Stage_01");
    PropertyHolder& rival = Spawn({3, 0}, "^^Rival.prefab", 2);
    ProcessManager::Instance()->livePlayer.insert(2);
    Kill(rival, 2);
    EXPECT_EQ(ProcessManager::Instance()->countDic[1][ProcessManager::Kills], 1);
    PlayFor(2);
    EXPECT_TRUE(TheGate());
}

// Three players and a gate. Nobody is near it.
struct GateOfThreeTest : RunOfTwo {
    GateOfThreeTest() {
        run->playerRoleDataDic[3] = run->playerRoleDataDic[1];
        run->playerNameDic[3] = "C";
        AddStage("Stage_01", R"(["NextScene", "Stage_02"])", R"(,
            {"n": "Gate", "layer": 24, "at": [8000, 0], "parts": ["BuilderCreateSerializeData", "LvTransform2D",
                "FastPhysicsItem", ["BaseTrigger", {"triggerType": 1}]]})");
        AddStage("Stage_02", "");
        Enter("Stage_01");
    }
    void Enter(int player) {
        InNextTick([player] { TheGate()->Trigger(Player(player)); });
    }
    using RunOfTwo::Enter;
    static bool IsLeft() { return TriggerManager::instance()->IsChangeScene(); }
};

TEST_F(GateOfThreeTest, PlayersWhoHaveLeftCountNeitherInsideNorOutside) {
    Enter(1);
    present = 0b110;
    Ticks(1);
    Enter(2);
    EXPECT_FALSE(IsLeft());  // the third player is still on the way
    Enter(3);
    EXPECT_TRUE(IsLeft());
}

TEST_F(GateOfThreeTest, StaysOpenWhileEverybodyIsDead) {
    LoadRows<ReviveConfig>({{{"ID", "0"}, {"Diamond", "10"}}});  // the dead have ten seconds to come back
    Enter(1);
    Ticks(5);
    for (int player : {1, 2, 3}) {
        InNextTick([player] { Player(player).DestroyProperty(false, false); });
    }
    Ticks(6);
    EXPECT_FALSE(IsLeft());
    InNextTick([] { Player(2).Reborn(true, true); });
    Ticks(2);
    EXPECT_TRUE(IsLeft());
}

TEST_F(RunTest, PlayersComeBackOnlyAsOftenAsRevivalsAreSold) {
    LoadRows<ReviveConfig>({{{"ID", "2"}, {"Diamond", "10"}}, {{"ID", "22"}, {"Diamond", "10;20"}}});
    run->gameType = GameType::LongMap;
    run->difficulty = 2;
    run->playerReviveTimeDic[1] = 1;  // used in the last level
    AddStage("Stage_01", "");
    Enter("Stage_01");
    auto rises = [this] {
        Kill(Hero(), 0);
        PlayFor(1);
        InputManager::Send(OtherMessageKeyValue::Revive);
        PlayFor(1);
        return !Hero().isDead();
    };
    EXPECT_TRUE(rises());
    EXPECT_FALSE(rises());
}

// A thing that doesn't move may stand in a wall. What falls out of it must land where players are.
TEST_F(RunOfTwo, ThingsFallWhereTheRemainingPlayersCanTakeThem) {
    run->playerConnectionStateDic[1] = PlayerConnection::KickOut;
    LoadRows<PropertyConfig>({{{"ID", "Hero"}, {"Strength", "100"}}, {{"ID", "Rock"}, {"HolderType", "1"}}});
    AddStage("Stage_01", "",
             Text(R"(, {{"n": "Rock", "at": [-9500, 0], {0})", Entity(10, "Rock", "").substr(1)));
    Enter("Stage_01");
    const PropertyHolder* rock = PropertyManager::Instance()->GetHolder("Rock");
    ASSERT_TRUE(rock);
    std::vector<LvVector2> places;
    {
        vobrk::InTick simulation;
        Utils::CalculateLegalPosition(*rock, {1, 1}, 1, [&](const auto& found) { places = found; });
    }
    Ticks(1);
    ASSERT_EQ(places.size(), 1u);
    EXPECT_GT(places[0].x, -9);
}

TEST_F(RunTest, RemembersEachBossOfALongRunNoMatterWhoKilledIt) {
    LoadRows<PropertyConfig>(
        {{{"ID", "Hero"}, {"Strength", "100"}},
         {{"ID", "Yeti"}, {"Strength", "10"}, {"CharacterType", "2"}, {"CharacterBuffType", "1005"}},
         {{"ID", "Elder"}, {"Strength", "10"}, {"CharacterType", "2"}, {"CharacterBuffType", "1005"}}});
    AddStage("Stage_01", "");
    AddTemplate("^^Friend.prefab", Entity(8, "Hero", ""));
    AddTemplate("^^Yeti.prefab", Entity(10, "Yeti", ""));
    AddTemplate("^^Elder.prefab", Entity(10, "Elder", ""));
    run->gameType = GameType::LongMap;
    Enter("Stage_01");
    Spawn({5, 0}, "^^Friend.prefab", 2);
    Kill(Spawn({3, 0}, "^^Yeti.prefab"), 1);
    Kill(Spawn({3, 0}, "^^Elder.prefab"), 2);
    const auto killed = ProcessManager::Instance()->countDic[-1];
    auto nameOf = [](int64_t mark) {
        const PropertyConfigRow* boss = ProcessManager::BossOf(mark);
        return boss ? boss->ID : "";
    };
    EXPECT_THAT((std::vector{nameOf(killed[0]), nameOf(killed[1]), nameOf(killed[2])}),
                ElementsAre("Yeti", "Elder", ""));
    EXPECT_EQ(nameOf(2), "Elder") << "as older versions have saved it";
    LoadRows<PropertyConfig>(
        {{{"ID", "Hero"}}, {{"ID", "Newcomer"}}, {{"ID", "Elder"}, {"CharacterType", "2"}}});
    EXPECT_EQ(nameOf(killed[1]), "Elder");
}

TEST_F(RunTest, TheConsoleChangesALevel) {
    AddStage("Stage_01", "");
    Enter("Stage_01");
    auto type = [&](const char* command) { InTick([&] { GameConsole::HandleCommand(command, Hero()); }); };
    type("3$50$1");
    EXPECT_EQ(Hero().money(), 0);  // it does nothing in a normal game
    run->gameConfig = RoomState::DevelopersConfig;
    type("3$50$2");
    type("3$50$2");  // the same command again
    EXPECT_EQ(Hero().money(), 50);
    EXPECT_EQ(ProcessManager::Instance()->countDic[1][ProcessManager::Gold], 50);
    type("7$$3");
    PlayFor(2);
    EXPECT_TRUE(TheGate());
    type("0$Nothing$4");
    type("9$$5");
    EXPECT_TRUE(Hero().isDead());
    type("8$$6");
    EXPECT_FALSE(Hero().isDead());
}

TEST_F(RunTest, RacersAreTimedOnce) {
    AddStage("Stage_01", R"(["GameMode", "Race"])");
    Enter("Stage_01");
    ProcessManager& game = *ProcessManager::Instance();
    InTick([&] { game.RaceStartRecord(); });
    PlayFor(2);
    InTick([&] { EXPECT_TRUE(game.FinishLineRecord(Hero())); });
    const int64_t time = game.countDic[1][ProcessManager::Kills];
    EXPECT_NEAR(static_cast<double>(time), 2000, 100);
    PlayFor(1);
    InTick([&] { EXPECT_FALSE(game.FinishLineRecord(Hero())); });
    EXPECT_EQ(game.countDic[1][ProcessManager::Kills], time);
}

TEST_F(RunTest, ModesWithATimeLimitEndWithTheirResults) {
    std::string panel;
    Notices::screen->openPanel = [&](const std::string& name, const std::string&) { panel = name; };
    AddStage("Deaths", R"(["GameMode", "DeathMatch"], ["DeathMatchTime", "4000"])");
    Enter("Deaths");
    Kill(Hero(), 0);  // this mode doesn't end with a death
    PlayFor(1);
    EXPECT_EQ(panel, "");
    PlayFor(3);
    EXPECT_EQ(panel, "SummerWarsCountNotification");
    EXPECT_THAT(ends, IsEmpty());

    panel.clear();
    AddStage("Survivors", R"(["GameMode", "SurvivalRace"], ["SurvivalRaceTime", "4000"])");
    Enter("Survivors");
    InTick([] { ProcessManager::Instance()->RaceStartRecord(); });
    PlayFor(4);
    EXPECT_EQ(panel, "SummerWarsCountNotification");
    EXPECT_GT(ProcessManager::Instance()->countDic[1][ProcessManager::Kills], 0);  // how long it lived
}

TEST_F(RunTest, HarderModesReplaceThingsInAStage) {
    LoadRows<SceneReplaceConfig>(
        {{{"ID", "Stage_01"}, {"ReplaceID", "1000;1200"}, {"SceneReplaceItemConfig", "Easy;Hard"}}});
    LoadRows<SceneReplaceItemConfig>(
        {{{"ID", "Easy"}},
         {{"ID", "Hard"}, {"OldAIBornConfig", "Slimes;Bats"}, {"NewAIBornConfig", "Ogres;Imps"}}});
    run->gameType = 1;
    run->difficulty = 2;
    AddStage("Stage_01", "");
    Enter("Stage_01");
    EXPECT_EQ(ProcessManager::GetAIBornConfigReplace("Bats"), "Imps");
    EXPECT_EQ(ProcessManager::GetAIBornConfigReplace("Rats"), "Rats");
    EXPECT_EQ(ProcessManager::GetBigAIBormConfigReplace("Bats"), "Bats");
}

TEST_F(RunTest, GoesOnAfterEverybodyHasDiedIfTheModeSaysSo) {
    AddStage("Stage_01", R"(["NextScene", "Stage_02"], ["GameMode", "AllDeadPass"])");
    AddStage("Stage_02", "");
    Enter("Stage_01");
    Kill(Hero(), 0);
    WaitFor("Stage_02");
    EXPECT_THAT(ends, IsEmpty());
}

}  // namespace
