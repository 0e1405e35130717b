#include <gmock/gmock.h>

#include "game/lockstep/LvFollowTransform2D.h"
#include "tests/game/level/LevelTest.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

const Kinds<ITriggerAction>::Of<NoteAction> registered;

using TriggerTest = LevelTest;

TEST_F(TriggerTest, GoesOffOnceATickAtItsTimeAndForTheRightEntities) {
    PropertyHolder* slime = Spawn("Slime");
    BaseTrigger* plain = Add("Plain");
    InTick([&] {
        EXPECT_TRUE(plain->Trigger(*hero));
        EXPECT_FALSE(plain->Trigger(*slime));
    });
    EXPECT_THAT(TakeNotes(), ElementsAre("Plain 1"));
    EXPECT_TRUE(Use(plain));

    EXPECT_FALSE(Use(Add("ForOthers", R"(, "forHolderType": 2)")));
    BaseTrigger* forPlayers = Add("ForPlayers", R"(, "forHolderType": 1)");
    EXPECT_FALSE(Use(forPlayers, slime));
    EXPECT_TRUE(Use(forPlayers));

    BaseTrigger* late = Add("Late", R"(, "triggerDelayActiveTime": 1000)");
    EXPECT_FALSE(Use(late));
    PlayFor(1);
    EXPECT_TRUE(Use(late));
}

TEST_F(TriggerTest, ActsAfterItsDelayAndWaitsForTheLongerOfBothTimes) {
    for (const char* times : {R"(, "triggerDelayTime": 1000, "triggerCoolingTime": 500)",
                              R"(, "triggerDelayTime": 500, "triggerCoolingTime": 1000)"}) {
        BaseTrigger* trigger = Add("Slow", times);
        TakeNotes();
        EXPECT_TRUE(Use(trigger));
        PlayFor(FP::EN1 * 4);
        EXPECT_THAT(TakeNotes(), IsEmpty()) << times;
        PlayFor(FP::EN1 * 4);
        EXPECT_FALSE(Use(trigger)) << times;
        PlayFor(FP::EN1 * 2);
        EXPECT_THAT(TakeNotes(), ElementsAre("Slow 1")) << times;
        EXPECT_TRUE(Use(trigger)) << times;
        InTick([&] { trigger->Destroy(); });
    }
}

TEST_F(TriggerTest, ADependentTriggerGoesOffWithTheOther) {
    BaseTrigger* lever = Add("Lever");
    AddTemplate("Row", R"({"kids": [
        {"n": "Follower", "layer": 24, "parts": ["LvTransform2D", "FastPhysicsItem",
            ["BaseTrigger", {"triggerType": 14, "triggerCoolingTime": 5000,
                "dependTrigger": [{"o": "First"}, {"o": "Follower"}]}]]},
        {"n": "First", "layer": 24, "parts": ["LvTransform2D", ["BaseTrigger", {"triggerType": 14}]]}]})");
    SceneObject* row = nullptr;
    InTick([&] { row = GameResourceManager::LoadSyncAndSyncInstantiate("^^Row.prefab", {}, 0); });
    Play(1);
    BaseTrigger* first = row->Find("First")->GetComponent<BaseTrigger>();
    Use(first);
    EXPECT_THAT(TakeNotes(), ElementsAre("Follower 1", "First 1"));
    Use(first);  // the other one is still cooling down
    EXPECT_THAT(TakeNotes(), ElementsAre("First 1"));
    Go({0, 0});
    EXPECT_THAT(TakeNotes(), IsEmpty());
    EXPECT_TRUE(TriggerManager::instance()->GetTrigger("Lever") == lever);
}

TEST_F(TriggerTest, AOnceTriggerGoesOffAgainOnlyAfterAReset) {
    auto* once = Add<OnceTrigger>("Once");
    EXPECT_TRUE(Use(once));
    EXPECT_FALSE(Use(once));
    InTick([&] { once->ResetTrigger(1); });
    EXPECT_FALSE(Use(once));
    PlayFor(1);
    EXPECT_TRUE(Use(once));

    auto* lamp = Add<SwitchTrigger>("Lamp", R"(, "once": false)");
    for (int i = 0; i < 3; i++) Use(lamp);
    EXPECT_TRUE(lamp->isOn);
}

TEST_F(TriggerTest, EndsWithItsLifeAndIsForgotten) {
    BaseTrigger* brief = Add("Brief", R"(, "triggerAutoDestroyTime": 1000, "triggerDelayTime": 1500)");
    bool isTold = false;
    brief->onDestroy = [&] { isTold = true; };
    EXPECT_TRUE(Use(brief));
    PlayFor(2);
    EXPECT_TRUE(isTold);
    EXPECT_FALSE(TriggerManager::instance()->GetTrigger("Brief"));
    EXPECT_THAT(TakeNotes(), IsEmpty());  // it ended before it could act

    BaseTrigger* first = Add("Twin");
    BaseTrigger* second = Add("Twin");
    InTick([&] { first->Destroy(); });
    EXPECT_EQ(TriggerManager::instance()->GetTrigger("Twin"), second);
}

TEST_F(TriggerTest, PlacesGoOffWhenSomebodyComes) {
    Add<OnEnterTrigger>("Door", R"(, "triggerWay": 1)");
    Go({5, 0});
    EXPECT_THAT(TakeNotes(), ElementsAre("Door 1"));
    PlayFor(2);
    EXPECT_THAT(TakeNotes(), IsEmpty());  // doesn't go off again for a hero who stays
    Go({0, 0});
    Go({5, 0});
    EXPECT_THAT(TakeNotes(), IsEmpty());  // too soon
    Go({0, 0});
    PlayFor(1);
    Go({5, 0});
    EXPECT_THAT(TakeNotes(), ElementsAre("Door 1"));
}

TEST_F(TriggerTest, SomePlacesGoOffOnlyAfterAWhile) {
    Add("Altar", R"(, "triggerWay": 1, "triggerCoolingTime": 10000)", {5, 0},
        R"(["InsideNeedTime", "2000"], ["InsideHolderNeedNum", "3"])");
    Go({5, 0});
    PlayFor(1);
    Go({0, 0});
    PlayFor(FP::Half);
    Go({5, 0});  // the time runs back meanwhile
    PlayFor(1);
    EXPECT_THAT(TakeNotes(), IsEmpty());
    PlayFor(1);
    EXPECT_THAT(TakeNotes(), ElementsAre("Altar 1"));  // doesn't wait for players who aren't there
}

TEST_F(TriggerTest, AGateForAllWaitsForEverybody) {
    BaseTrigger* gate = Add("Gate", R"(, "triggerWay": 2)", {5, 0}, R"(["InsideRadius", "2000"])");
    Go({0, 0});
    EXPECT_FALSE(Use(gate));
    Go({4, 0});
    EXPECT_TRUE(Use(gate));
}

TEST_F(TriggerTest, WaitsForAGroupAndForWhatItLeavesBehind) {
    PropertyHolder* first = Spawn("Slime", {1, 0});
    PropertyHolder* second = Spawn("Slime", {2, 0});
    PropertyHolder* summoned = Spawn("Slime", {3, 0});
    std::vector<LvVector2> ends;
    CheckObjDestroy group([&](const LvVector2& last) { ends.push_back(last); });
    group.AddObjects({first->Owner(), second->Owner(), first->Owner()});
    first->addCheckDestroyObj(*summoned);
    for (PropertyHolder* slime : {first, second, summoned}) {
        EXPECT_THAT(ends, IsEmpty());
        InTick([&] { slime->DestroyPropertyImmediately(true, false); });
        PlayFor(FP::Half);
    }
    EXPECT_THAT(ends, ElementsAre(LvVector2(3, 0)));
}

}  // namespace
