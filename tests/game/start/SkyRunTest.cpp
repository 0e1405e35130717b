/*
 * Plays one whole sky run by its buttons, from the daily list in town to the result, and compares
 * what the account holds on the server before and after. The hero is kept alive and strikes by
 * itself until the gate opens, then opens the chest and leaves. The rewards must match the number
 * of boxes that the score had reached.
 */
#include "engine/view/Input.h"
#include "game/level/modes/SkyBattleScore.h"
#include "game/panels/start/GameStartNotification.h"
#include "game/ui/UIPanelManager.h"
#include "tests/game/start/EasyRun.h"

using namespace vobrk;

namespace {

struct SkyRunTest : EasyRun {
    int Has(int material) { return service->accounts.Balance(uid, material); }
    std::string uid;
};

TEST_F(SkyRunTest, HoldsAPlaceAndOpensTheChestThatGrewWithTheScore) {
    constexpr int diamond = 0, freeEntries = 2101, feed = 2303;
    service->isEverythingOpen = true;
    ASSERT_TRUE(EntersTown());
    hand.Wait(1);
    // Has() looks up the balance by this uid, so it must be set before the first call.
    uid = QuillonNetwork::player().UserId;
    const int entries = Has(freeEntries);
    UIPanelManager::ShowPanel("GameStartNotification");
    hand.Wait(1);
    Press("dailyBtn");
    hand.Wait(1);
    hand.Look("sky-list");
    Press(*UIPanelManager::GetPanel<GameStartNotification>()->gamePlayItemArray[1].btn);
    Press("normalBtn");
    ASSERT_TRUE(Comes([] { return SceneName::IsRoomScene(); }, 20)) << Ui::Dump();
    hand.Wait(2);
    Press("startBtn");
    EXPECT_TRUE(Shows("可获得"));
    hand.Wait(0.5);
    hand.Look("sky-entry");
    Press("enterBtn");
    ASSERT_TRUE(Arrives("SkyBattleMap_003")) << Ui::Dump();
    hand.Wait(4);
    hand.Look("sky-run");
    EXPECT_EQ(Has(freeEntries), entries - 1);

    // Runs at the end of each step from here on, so the fight needs no further input while the
    // test waits for the gate.
    MyLockvaneManager::play->onStepUpdateEndAction.Add(Listener<>([] {
        Hero().health->isInvincible = true;
        Hero().cardPackageEnergyNum = 0;  // cards would ask to be woken
        StrikeNow();
    }));
    ASSERT_TRUE(Comes([] { return Gate(); }, 120));
    const int boxes = SkyBattleScore::GetScore()[SkyBattleScore::Boxes];
    EXPECT_GT(boxes, 3);
    // Read after the fight and before the chest is opened, so the differences below hold what
    // chest and victory give.
    const int had = Has(feed), diamonds = Has(diamond);
    for (const BaseTrigger* chest : World::FindComponents<BaseTrigger>())
        if (chest->FindValue("TreasureConfig").starts_with("SkyChest"))
            PutHero(chest->GetComponent<LvTransform2D>()->position() + LvVector2(0, -1));
    hand.Look("sky-chest");
    Input::OnMouseButton(3, true);
    hand.Wait(0.2);
    Input::OnMouseButton(3, false);
    hand.Wait(2);
    hand.Look("sky-open");
    Enter(*Gate());
    EXPECT_TRUE(Shows("Victory!")) << Ui::Dump();
    hand.Wait(1);
    hand.Look("sky-won");
    // With 4 boxes, the feed must grow by 5 * (4 + 1) = 25, and the diamonds below by at least 25
    // + 25 = 50.
    EXPECT_TRUE(Comes([&] { return Has(feed) == had + 5 * (boxes + 1); }, 10)) << Has(feed);
    EXPECT_GE(Has(diamond), diamonds + 25 + 5 * (boxes + 1));
    Press("endBtn");
    hand.Wait(3);
    hand.Look("sky-result");
}

}  // namespace
