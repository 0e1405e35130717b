#include <gmock/gmock.h>

#include "engine/world/FieldReader.h"
#include "game/battle/control/BaseAIController.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/config/tables/CardRewards.h"
#include "game/config/tables/RunShops.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

// Counts how often the tree runs this task.
struct Pass : Action {
    inline static std::map<int, int> passes;
    int number = 0;
    void ReadFields(FieldReader& fields) override { fields.Read("number", number); }
    TaskStatus OnUpdate() override {
        passes[number]++;
        return TaskStatus::Success;
    }
};
const Kinds<Task>::Of<Pass> registered;

std::string FailureOf(const std::string& tree) {
    try {
        BehaviorTreeAsset("Slime.asset", tree);
    } catch (const std::exception& error) {
        return error.what();
    }
    return "";
}

struct TasksTest : BattleTest {
    TasksTest() {
        Pass::passes.clear();
        LoadRows<PropertyConfig>({{{"ID", "Slime"}}});
        AddEntity("Slime", "\"BasePhysicsController\", \"BaseAIController\",");
        Play(10);
        slime = Spawn("Slime");
        PlayFor(1);
    }
    void Think(const std::string& tree, int ticks, const PropertyHolder* other = nullptr) {
        const std::string address = Text("^^Tree{0}.asset", trees++);
        AssetPackage::Default().AddMade(address,
                                        [=] { return std::make_shared<BehaviorTreeAsset>("Tree", tree); });
        InTick([&] {
            slime->aiController->SetAITree(address);
            slime->baseBehaviourTree->targetIndex = slime->baseBehaviourTree->followTargetIndex =
                other ? other->index : 0;
        });
        Play(ticks);
        InTick([&] { slime->aiController->ResetObj(); });
    }
    PropertyHolder* slime;
    int trees = 0;
};

}  // namespace

// Trees may leave out most fields, and the entity that a task needs may be missing.
TEST_F(TasksTest, EachRunsOrSaysWhatIsMissing) {
    const std::map<std::string, std::string> needed{{"animatorParam", "1"},
                                                    {"cardConfig", "\"Sword\""},
                                                    {"cardShopConfig", "\"Remove\""},
                                                    {"cd", "100"},
                                                    {"hp", "10"},
                                                    {"index", "1"},
                                                    {"radius", "3000"},
                                                    {"probabilityArray", "[20, 50]"},
                                                    {"str", "\"Hello\""},
                                                    {"weaponType", "1"},
                                                    {"talkTreePath", "\"^^Talk.asset\""},
                                                    {"payConfig", "[\"Toll\"]"},
                                                    {"PrefebId", "\"Pedlar\""},
                                                    {"shopConfigArray", "[\"Pedlar\"]"},
                                                    {"specialScene", "[\"Pond\"]"},
                                                    {"talkArray", "[\"Hello\", \"Bye\"]"},
                                                    {"triggerName", "\"Gate\""}};
    LoadRows<PayConfig>({});
    LoadRows<CardShopConfig>({});
    LoadRows<ShopConfig>({});
    const PropertyHolder* other = Spawn("Slime", {4, 0});
    PlayFor(1);
    for (const auto& kind : Kinds<Task>::All()) {
        SCOPED_TRACE(kind.name);
        const std::unique_ptr<Task> task = kind.make();
        std::string children;
        const ParentTask* parent = task->AsParent();
        const int count = parent ? std::min(std::max(2, parent->MinChildren()), parent->MaxChildren()) : 0;
        for (int i = 0; i < count; i++) children += R"(, ["Pass", {}])";
        std::string fields, tree;
        while (true) {
            tree = Text(R"(["{0}", {{{1}}}{2}])", kind.name, fields, children);
            const std::string failure = FailureOf(tree);
            if (failure.empty()) break;
            EXPECT_THAT(failure, testing::StartsWith("Slime.asset:1"));
            const std::string field = failure.substr(15, failure.find(" is missing") - 15);
            ASSERT_TRUE(needed.contains(field)) << failure;
            fields += Text(R"({0}"{1}": {2})", fields.empty() ? "" : ", ", field, needed.at(field));
        }
        Think(tree, 5);
        Think(tree, 5, other);
    }
    EXPECT_FALSE(slime->isDead());
}

TEST_F(TasksTest, CountsAndCooldownsLeadToTheRightChild) {
    Think(R"(["FrequencyTask", {"index": 7, "time": 3}, ["Pass", {"number": 1}], ["Pass", {"number": 2}]])",
          10);
    EXPECT_EQ(Pass::passes[1], 3);
    EXPECT_GT(Pass::passes[2], 5);

    Think(R"(["Sequence", {}, ["JudgeCDConditional", {"cd": 600}], ["Pass", {"number": 3}]])",
          (FP(2) / LockvaneManager::DeltaTime()).AsInt());
    EXPECT_EQ(Pass::passes[3], 4);
}
