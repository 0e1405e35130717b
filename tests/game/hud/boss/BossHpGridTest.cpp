#include "tests/game/hud/HudTest.h"

using namespace vobrk;

namespace {

struct BossHpGridTest : HudTest {
    BossHpGridTest() {
        LoadRows<PropertyConfig>({{{"ID", "Hero"}, {"Strength", "10"}},
                                  {{"ID", "Boss"},
                                   {"Strength", "1000"},
                                   {"CharacterType", "2"},
                                   {"BossVSSpritePath", "Bosses/yeti_stand"}}});
    }
    static int Bars() {
        int count = 0;
        for (auto* widget : World::FindComponents<Widget>())
            count += widget->Owner()->name == "hpSlider" && widget->Owner()->IsActive() &&
                     widget->Owner()->Parent()->name.starts_with("bossBar");
        return count;
    }
};

TEST_F(BossHpGridTest, BossesAreAnnouncedAndHaveABarAsLongAsTheyLive) {
    PropertyHolder* first = Spawn("Boss");
    PropertyHolder* second = Spawn("Boss");
    Frames(0.8);
    EXPECT_TRUE(UIPanelManager::HasPanel("VSNotification"));
    EXPECT_EQ(Bars(), 2);

    InTick([&] { first->health->SetCurHP(0); });
    Frames(1);
    EXPECT_EQ(Bars(), 1);

    // Gone without a death, as when its level takes it away.
    InTick([&] { GameResourceManager::SyncDestroy(second->Owner()); });
    Frames(0.1);
    EXPECT_EQ(Bars(), 0);
}

TEST_F(BossHpGridTest, ABarFollowsWhatABossCanHave) {
    PropertyHolder* boss = Spawn("Boss");
    Frames(0.1);
    EXPECT_TRUE(IsShown("x3"));
    InTick([&] { boss->health->ChangeHPMax(1000); });
    Frames(0.1);
    EXPECT_TRUE(IsShown("x5"));
}

}  // namespace
