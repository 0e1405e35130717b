#include "game/battle/control/BasePhysicsController.h"
#include "game/level/modes/ModeScore.h"
#include "game/ui/UIPanelManager.h"
#include "tests/game/start/EasyRun.h"

using namespace vobrk;

namespace {

// The battlefield, from its window to the box for the score.
struct BattlefieldRunTest : EasyRun {
    static constexpr int badge = 2322;

    // All that comes falls at once, and the hero takes the gate when it is there.
    static void Fight() {
        MyLockvaneManager::play->onStepUpdateEndAction.Add(Listener<>([] {
            if (!IsInRun() || !PropertyManager::Instance()->localPlayer) return;
            Hero().health->isInvincible = true;
            StrikeNow();
            const BaseTrigger* gate = Gate();
            if (!gate) return;
            const LvVector2 place = gate->GetComponent<LvTransform2D>()->position();
            BasePhysicsController::PutAt(Hero(), place);
        }));
    }
    void OpenEntry() {
        UIPanelManager::ShowPanel("NewIDBBaseNotification");
        hand.Wait(1);
    }
};

TEST_F(BattlefieldRunTest, ScoresForItsBoxesAlsoAfterAKill) {
    constexpr const char* scene = "IDB_ImmortalDemonBattle001";
    EnterTown();
    const std::string uid = QuillonNetwork::player().UserId;
    OpenEntry();
    Press("enterButton");
    ASSERT_TRUE(Comes([] { return SceneName::IsRoomScene(); }, 20)) << Ui::Dump();
    hand.Wait(2);
    Press("startBtn");
    EXPECT_TRUE(Shows("宝箱在主城领取"));
    hand.Wait(0.5);
    hand.Look("battlefield-room");
    Press("enterButton");
    ASSERT_TRUE(Arrives(scene)) << Ui::Dump();
    hand.Wait(5);
    const int ticks = LockvaneManager::Ticks();

    Kill();
    Start();
    EXPECT_TRUE(EntersTown());
    Resume(scene);
    EXPECT_TRUE(Comes([&] { return LockvaneManager::Ticks() >= ticks; }, 5));
    Fight();
    hand.Wait(30);
    hand.Look("battlefield-run");
    EXPECT_GT(ModeScore::Instance()->Total(), 1000);
    EXPECT_TRUE(Comes([] { return IsShown("Victory!"); }, 200)) << Ui::Dump();
    Press("endBtn");
    EXPECT_TRUE(Shows("返回主城"));
    hand.Wait(3);
    hand.Look("battlefield-results");
    Press("返回主城");
    ASSERT_TRUE(Arrives("Lobby"));
    hand.Wait(1);
    EXPECT_EQ(service->accounts.Balance(uid, badge), 0);
    OpenEntry();
    hand.Look("battlefield-back");
    Press("boxBtn");
    EXPECT_TRUE(Comes([&] { return service->accounts.Balance(uid, badge) > 0; }, 5)) << Ui::Dump();
}

}  // namespace
