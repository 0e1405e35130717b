#include <gmock/gmock.h>

#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/Spawns.h"
#include "tests/game/level/RunTest.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// What players must do in some stages before the gate opens.
struct ChallengeTest : RunTest {
    ChallengeTest() {
        EventDispatcher& events = EventDispatcher::Instance();
        events.AddListener(EventName::GameEvent::OnShowBanner,
                           Listener<int, std::string, std::string>(
                               [this](int, std::string text, std::string) { notes.push_back(text); }));
        events.AddListener(EventName::GameEvent::OnSurviveCount,
                           Listener<int>([this](int left) { notes.push_back(std::to_string(left)); }));
    }
    ~ChallengeTest() override {
        for (auto event : {EventName::GameEvent::OnShowBanner, EventName::GameEvent::OnSurviveCount})
            EventDispatcher::Instance().ClearListener(event);
    }
    std::vector<std::string> notes;
};

TEST_F(ChallengeTest, PlayersWhoDefeatAllWavesMayLeave) {
    LoadRows<BigAIBornItemConfig>(
        {{{"ID", "Pack"}, {"Type", "1"}, {"PrefabName", "^^Slime.prefab"}, {"Num", "2"}}});
    LoadRows<BigAIBornConfig>({{{"ID", "Waves"},
                                {"LifeType", "1"},
                                {"BornTime", "1"},
                                {"Probability", "1000"},
                                {"BigAIBornItemConfig", "Pack"}}});
    std::string spawners;
    for (const char* name : {"Left", "Right"}) {
        spawners += Text(R"({{"n": "{0}", "at": [5000, 3000],
            "parts": ["BuilderCreateSerializeData", "LvFollowTransform2D", "BigAIBornItem"],
            "data": [["BigAIBornConfig", "Waves"]], "kids": [{{"n": "1", "parts": ["LvFollowTransform2D"]}}]}},)",
                         name);
    }
    AddStage("Stage_01", R"(["NextScene", "Stage_02"])", "," + spawners + R"(
        {"n": "Bell", "layer": 24, "at": [3000, 0], "parts": ["BuilderCreateSerializeData", "LvTransform2D",
            "FastPhysicsItem", ["OnceTrigger", {"triggerType": 5, "triggerWay": 1}]],
         "data": [["SurviveTypeKey", "1"], ["SurviveCountKey", "3"], ["CreateObjArray", {"os": ["Left", "Right"]}]]})");
    Enter("Stage_01");
    auto slimes = [] { return PropertyManager::Instance()->GetHolders("Slime"); };
    EXPECT_THAT(slimes(), IsEmpty());
    InTick([&] { Hero().lvTransform2D()->SetPosition({3, 0}); });
    PlayFor(2);
    ASSERT_THAT(slimes(), SizeIs(4));
    for (PropertyHolder* slime : slimes()) {
        EXPECT_FALSE(TheGate());
        InTick([&] { slime->DestroyPropertyImmediately(true, false); });
        PlayFor(2);
    }
    EXPECT_TRUE(TheGate());
    EXPECT_THAT(notes, ElementsAre("生存波次", "2", "Victory"));  // both spawners made one wave
}

struct PuzzleTest : ChallengeTest {
    PuzzleTest() {
        LoadRows<TreasureConfig>({{{"ID", "Prize"}, {"PrefabName", "^^Chest.prefab"}}});
        AddStage("Stage_01",
                 R"(["NextScene", "Stage_02"], ["RewardTime", "9000"], ["RewardTreasure", "Prize"])",
                 R"(, {"n": "Switch", "layer": 24, "at": [7000, 2000], "parts": ["BuilderCreateSerializeData",
                    "LvTransform2D", "FastPhysicsItem", ["SwitchTrigger", {"triggerType": 12}]],
                    "data": [["IntKey", "1"]]})");
        Enter("Stage_01");
    }
    static bool HasChest() {
        return std::ranges::any_of(World::FindComponents<BaseTrigger>(), [](auto* trigger) {
            return trigger->triggerType == TriggerType::Treasure;
        });
    }
};

TEST_F(PuzzleTest, SolvedInTimeGivesAChest) {
    InTick([] { TriggerManager::instance()->GetTrigger("Switch")->Trigger(Hero()); });
    PlayFor(2);
    EXPECT_TRUE(TheGate());
    EXPECT_TRUE(HasChest());
}

TEST_F(PuzzleTest, LeftAloneOpensTheGateBesideIt) {
    PlayFor(9);
    ASSERT_TRUE(TheGate());
    EXPECT_LT(LvVector2::Distance(TheGate()->lvTransform2D()->position(), {7, 2}), 4);
    EXPECT_FALSE(HasChest());
}

TEST_F(RunOfTwo, ACrystalsTimeRunsBackWhenItsPlayerHasFallen) {
    AddStage("Stage_01", R"(["NextScene", "Stage_02"])",
             R"(, {"n": "Crystal", "layer": 24, "at": [6000, 3000],
        "parts": ["BuilderCreateSerializeData", "LvTransform2D", ["FastPhysicsItem", {"size": [2000, 2000]}],
                  ["SwitchTrigger", {"triggerType": 0, "triggerWay": 1, "forHolderType": 1}]],
        "data": [["InsideNeedTime", "2000"]]})");
    Enter("Stage_01");
    const ITriggerMechanism* crystal = TriggerManager::instance()->GetTrigger("Crystal")->Mechanism();
    auto come = [&](int player) {
        InNextTick([player] { Player(player).lvTransform2D()->SetPosition({6, 3}); });
    };
    come(1);
    Ticks(1);
    EXPECT_GT(crystal->ShareOfTime(), FP::EN1 * 4);
    InNextTick([] { Player(1).DestroyPropertyImmediately(true, false); });
    Ticks(2);
    EXPECT_EQ(crystal->ShareOfTime(), 0);
    come(2);  // another player needs the whole time again
    Ticks(FP::EN1 * 15);
    EXPECT_FALSE(TriggerManager::instance()->isCreatedWarpGate);
    Ticks(1);
    EXPECT_TRUE(TriggerManager::instance()->isCreatedWarpGate);
}

}  // namespace
