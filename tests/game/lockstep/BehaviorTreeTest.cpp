#include "game/lockstep/BehaviorTree.h"

#include <gmock/gmock.h>

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"

using namespace vobrk;

namespace {

struct Count : Action {
    int step = 1;
    inline static int total;
    void ReadFields(FieldReader& fields) override { fields.Read("step", step); }
    TaskStatus OnUpdate() override {
        total += step;
        return step > 0 ? TaskStatus::Success : TaskStatus::Failure;
    }
    void OnBehaviorComplete() override { total = 0; }
};
const Kinds<Task>::Of<Count> count;

std::string FailureOf(const char* text) {
    try {
        BehaviorTreeAsset("Slime.asset", text);
    } catch (const std::exception& error) {
        return error.what();
    }
    return "";
}

}  // namespace

TEST(BehaviorTreeTest, RunsATreeFromItsFile) {
    auto asset = std::make_shared<BehaviorTreeAsset>("Slime.asset", R"(["Selector", {},
        ["Sequence", {"abort": "LowerPriority"}, ["Count", {"step": 5}], ["Count", {"step": -2}]],
        ["Inverter", {}, ["Count", {"step": 100}]]])");
    auto* tree = World::Create("slime")->AddComponent<BehaviorTree>();
    tree->SetExternalBehavior(asset);
    tree->RestartWhenComplete = true;
    tree->EnableBehavior();
    BehaviorManager::Tick(tree);
    EXPECT_EQ(Count::total, 103);
    BehaviorManager::Tick(tree);
    EXPECT_EQ(Count::total, 206);
    World::DestroyNow(tree->Owner());
    EXPECT_EQ(Count::total, 0);  // the tasks ended with their object
    World::Quit();
}

TEST(BehaviorTreeTest, SaysWhatIsWrongInAFile) {
    EXPECT_THAT(FailureOf("[\"Selector\", {},\n [\"Nobody\", {}]]"),
                testing::HasSubstr("Slime.asset:2: unknown task Nobody"));
    EXPECT_THAT(FailureOf(R"(["Count", {"stpe": 1}])"), testing::HasSubstr("stpe"));
    EXPECT_THAT(FailureOf(R"(["Selector", {"abort": "Sometimes"}])"), testing::HasSubstr("Sometimes"));
    EXPECT_THAT(FailureOf(R"(["Count", {}, ["Count", {}]])"), testing::HasSubstr("one task too many"));
    EXPECT_THAT(FailureOf(R"(["Inverter", {}])"), testing::HasSubstr("too few tasks"));
    EXPECT_THAT(FailureOf(R"(["Inverter", {}, ["Count", {}], ["Count", {}]])"),
                testing::HasSubstr("one task too many"));
}
