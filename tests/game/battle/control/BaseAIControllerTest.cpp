#include "game/battle/control/BaseAIController.h"

#include "game/battle/entity/BaseStateManager.h"
#include "game/battle/rules/CampManager.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/config/tables/Skills.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

int thoughts = 0;

struct Think : Action {
    TaskStatus OnUpdate() override {
        thoughts++;
        return TaskStatus::Running;
    }
};
const Kinds<Task>::Of<Think> registered;

// While this skill lasts, its user can be revived.
struct LastWords : BaseSkill {};
const Kinds<BaseSkill>::Of<LastWords> lastWords;

struct BaseAIControllerTest : BattleTest {
    BaseAIControllerTest() {
        thoughts = 0;
        LoadRows<SkillConfig>({{{"Id", "LastWords"}, {"ClassName", "LastWords"}, {"WarningTime", "2000"}}});
        LoadRows<PropertyConfig>({{{"ID", "Slime"}, {"AutoUseSkillOnDead", "LastWords"}}});
        AddEntity("Slime", "\"BaseAIController\",");
        AssetPackage::Default().AddMade(
            "^^Think.asset", [] { return std::make_shared<BehaviorTreeAsset>("Think", R"(["Think", {}])"); });
        Play(10);
        slime = Spawn("Slime");
    }
    int ThoughtsIn(int ticks) {
        const int before = thoughts;
        Play(ticks);
        return thoughts - before;
    }
    PropertyHolder* slime;
};

TEST_F(BaseAIControllerTest, ThinksInEveryTickInWhichItCanAct) {
    PlayFor(3);
    EXPECT_EQ(thoughts, 0);  // it has no tree
    InTick([&] { slime->aiController->SetAITree("^^Think.asset"); });
    EXPECT_EQ(ThoughtsIn(10), 10);
    InTick([&] { slime->stateManager->SetOpeationState(OperationMoveState::HardStraight, 1, true); });
    EXPECT_EQ(ThoughtsIn(10), 0);
    PlayFor(1);
    EXPECT_EQ(ThoughtsIn(10), 10);
    InTick([&] { slime->DestroyProperty(true, false); });
    EXPECT_EQ(ThoughtsIn(10), 0);
    InTick([&] { slime->Reborn(true, true); });
    EXPECT_EQ(ThoughtsIn(10), 10);
    InTick([&] { slime->aiController->SetAITree("^^Unknown.asset"); });
    EXPECT_EQ(ThoughtsIn(10), 0);
}

TEST_F(BaseAIControllerTest, GivesUpATargetThatCanNoLongerBeFound) {
    PropertyHolder* prey = Spawn("Slime");
    int& target = slime->baseBehaviourTree->targetIndex;
    InTick([&] {
        CampManager::SetSelfCamp(slime->Owner(), static_cast<int>(CampName::Camp_2));
        CampManager::SetSelfCamp(prey->Owner(), static_cast<int>(CampName::Camp_1));
        target = prey->index;
    });
    Play(2);
    EXPECT_EQ(target, prey->index);
    prey->cannotSetAsTarget = true;
    Play(2);
    EXPECT_EQ(target, 0);
}

TEST_F(BaseAIControllerTest, SummonsOfSummonsFollowTheFirstMaster) {
    PropertyHolder* summon = Spawn("Slime");
    PropertyHolder* itsSummon = Spawn("Slime");
    auto make = [](PropertyHolder* summoner, PropertyHolder* made) {
        PropertyHolderCloneData data;
        data.holder = summoner;
        InitCloneObjs(made->Owner(), data);
    };
    make(slime, summon);
    make(summon, itsSummon);
    EXPECT_EQ(summon->FollowTargetIndex(), slime->index);
    EXPECT_EQ(itsSummon->FollowTargetIndex(), slime->index);
    make(itsSummon, slime);  // a circle
    EXPECT_NE(slime->FollowTargetIndex(), 0);
}

}  // namespace
