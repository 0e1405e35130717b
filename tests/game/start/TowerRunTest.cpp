#include "game/protocol/messages/TowerMessages.h"
#include "game/ui/UIPanelManager.h"
#include "tests/game/start/EasyRun.h"

using namespace vobrk;

namespace {

// The tower, from its page in the town up to its top and back.
struct TowerRunTest : EasyRun {
    void SetUp() override {
        EasyRun::SetUp();
        service->isEverythingOpen = true;
    }
    void EnterTower() {
        EnterTown();
        UIPanelManager::ShowPanel("TowerNotification");
        hand.Wait(1);
        Press("开始攀登");
        ASSERT_TRUE(Comes([] { return SceneName::IsRoomScene(); }, 20)) << Ui::Dump();
        hand.Wait(2);
        Press("startBtn");
        hand.Wait(1);
        hand.Look("tower-in-room");
        Press("开始攀登");
        ASSERT_TRUE(Arrives("TowerSnow_001"));
    }
    // Up to a floor, or the end.
    void Climb(int floor) {
        int ledOut = 0, seen = 0;
        EXPECT_TRUE(Comes(
            [&] {
                if (SceneLoader::IsLoading() || MyLockvaneManager::TrueTicks() < 1) return false;
                if (Run().level == floor) return true;
                MakeEasy();
                if (MyLockvaneManager::TrueTicks() > 60) StrikeDown();
                if (Run().level % 5 == 1 && MyLockvaneManager::TrueTicks() > 50 &&
                    std::exchange(seen, Run().level) != Run().level)
                    hand.Look(Text("tower-floor{0}", Run().level));
                const BaseTrigger* gate = Gate();
                if (gate && std::exchange(ledOut, Run().level) != Run().level)
                    PutHero(gate->GetComponent<LvTransform2D>()->position());
                if (!TryPress("再次点击确认") && !TryPress("itemBtn")) TryPress("激活");
                return IsShown("Victory!");
            },
            1800))
            << Ui::Dump();
    }
};

TEST_F(TowerRunTest, LeadsOverAllFloorsToItsBoxes) {
    EnterTower();
    Climb(3);
    Kill();
    Start();
    EXPECT_TRUE(EntersTown());
    EXPECT_TRUE(Shows("你还在一个房间里"));
    Press("确定");
    ASSERT_TRUE(Arrives("TowerSnow_003"));
    Climb(0);
    Press("endBtn");
    hand.Wait(4);
    hand.Look("tower-results");
    Press("结算战利品");
    hand.Wait(0.5);
    Press("返回主城");
    ASSERT_TRUE(Arrives("Lobby"));
    hand.Wait(1);
    UIPanelManager::ShowPanel("TowerNotification");
    EXPECT_TRUE(Shows("myBestRecordText \"25层\""));
    hand.Wait(1);
    hand.Look("tower-after");
}

// One may rise once, for diamonds. What was reached counts.
TEST_F(TowerRunTest, EndsWhereOneFalls) {
    EnterTower();
    hand.Wait(6);  // nobody climbs a floor in less
    Climb(2);
    hand.Wait(3);
    EXPECT_TRUE(Comes([this] {  // a shield of the deck takes the first blow
        MyLockvaneManager::EnterTick([] {
            DamageParam blow;
            blow.damageMin = blow.damageMax = 1000;
            Hero().health->isInvincible = false;
            if (!Hero().isDead()) Hero().health->Damage(blow);
        });
        return TryPress("showReviveNotificationBtn");
    }));
    EXPECT_TRUE(Shows("priceText \"60\""));
    hand.Look("tower-revive");
    EXPECT_TRUE(Comes([] { return IsShown("Game Over!"); }, 20)) << Ui::Dump();
    Press("endBtn");
    hand.Wait(4);
    hand.Look("tower-lost");
    Press("结算战利品");
    hand.Wait(0.5);
    Press("返回主城");
    ASSERT_TRUE(Arrives("Lobby"));
    hand.Wait(1);
    UIPanelManager::ShowPanel("TowerNotification");
    EXPECT_TRUE(Shows("myBestRecordText \"1层\"")) << Ui::Dump();
}

}  // namespace
