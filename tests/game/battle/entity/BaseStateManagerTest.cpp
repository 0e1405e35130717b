#include "game/battle/entity/BaseStateManager.h"

#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

using Move = OperationMoveState;

class BaseStateManagerTest : public BattleTest {
protected:
    BaseStateManagerTest() {
        LoadRows<PropertyConfig>({{{"ID", "Slime"}}, {{"ID", "Rock"}, {"HolderType", "1"}}});
        AddEntity("Slime");
        AddEntity("Rock");
        slime = Spawn("Slime")->stateManager;
        slime->onSetOperationState = [this](Move, FP, bool) { told++; };
    }
    BaseStateManager* slime;
    int told = 0;
};

}  // namespace

TEST_F(BaseStateManagerTest, TheGreaterStateHoldsForItsTime) {
    slime->SetOpeationState(Move::SuperArmor, FP::Half, false);
    slime->SetOpeationState(Move::HardStraight, 9, true);
    EXPECT_EQ(told, 1);
    EXPECT_FALSE(slime->CanMove());
    slime->SetDamageState(DamageState::DontHurtAndCollideBullet, 1);
    PlayFor(FP::Half);
    EXPECT_TRUE(slime->CanMove());
    EXPECT_FALSE(slime->CanBeHurt());
    EXPECT_TRUE(slime->CanBeCollideByBullet());
    PlayFor(FP::Half);
    EXPECT_TRUE(slime->CanBeHurt());

    slime->SetBuffSkillOperationState(Move::HardStraight);
    PlayFor(1);
    EXPECT_FALSE(slime->CanMove());
    slime->ResetBuffSkillOperationState();
    EXPECT_TRUE(slime->CanMove());
}

TEST_F(BaseStateManagerTest, WarningsOverlap) {
    slime->SetWarningState(WarningState::CannotRotate, 1);
    const int standing = slime->SetWarningState(WarningState::CannotMove, 1);
    EXPECT_FALSE(slime->CanMove());
    EXPECT_TRUE(slime->CanRotate());
    slime->RemoveWarningState(-1);
    slime->RemoveWarningState(standing);
    EXPECT_TRUE(slime->CanMove());
    EXPECT_FALSE(slime->CanRotate());
    EXPECT_FALSE(slime->CanUse());
    PlayFor(1);
    EXPECT_TRUE(slime->CanUse());
}

TEST_F(BaseStateManagerTest, ForcedActionsCannotBeForbidden) {
    slime->SetCannotUseState(1);
    EXPECT_FALSE(slime->CanUse());
    slime->SetCannotUseState(-1);
    slime->SetCannotUseState(1);
    EXPECT_TRUE(slime->CanUse());
    slime->SetRotateState(-1);
    slime->SetRotateState(1);
    EXPECT_TRUE(slime->CanRotate());
}

TEST_F(BaseStateManagerTest, OnlyEntitiesThatCanBePushedAreKnockedUp) {
    EXPECT_FALSE(Spawn("Rock")->stateManager->SetFlyY(1));
    EXPECT_TRUE(slime->SetFlyY(FP::EN1));
    EXPECT_FALSE(slime->CanRunAITree());
    EXPECT_FALSE(slime->SetFlyY(1));
    PlayFor(FP::EN1);
    EXPECT_TRUE(slime->CanRunAITree());
    slime->SetOpeationState(Move::SuperArmor, 1, false);
    EXPECT_FALSE(slime->SetFlyY(1));
}
