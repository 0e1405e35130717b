#include "game/account/LostAnswer.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"
#include "game/session/lobby/LobbyTriggerManager.h"
#include "game/ui/UIPanelManager.h"
#include "service/Goods.h"
#include "tests/game/start/PlayedRun.h"

using namespace vobrk;

namespace {

struct DrawsTest : PlayedRun {
    static bool IsRevealed() {
        BaseUIPanel* panel = UIPanelManager::GetPanel("SummonCardpoolNotification");
        return panel && panel->IsShow();
    }
    void ReturnToTown() {
        SceneLoader::Load("Lobby", true);
        hand.Wait(3);
    }
};

TEST_F(DrawsTest, TheTownShowsOnceWhatWasCutShort) {
    service->isEverythingOpen = true;
    ASSERT_TRUE(EntersTown());
    hand.Wait(1);
    PutHero(LobbyTriggerManager::FindPerson("LobbyFactor")->lvTransform2D()->position() + LvVector2(0, -1));
    ASSERT_TRUE(Shows("召唤卡牌"));
    Press("召唤卡牌");
    ASSERT_TRUE(Shows("卡牌召唤"));
    hand.Wait(1);
    Press("tenbtn");
    hand.Wait(0.5);
    Press("confirmBtn");
    EXPECT_TRUE(Comes(IsRevealed, 5));
    ReturnToTown();
    EXPECT_TRUE(Comes(IsRevealed, 5));
    hand.Look("played-draw");
    hand.PressAt({640, 360});
    hand.Key(Key::Enter);  // for whatever was there before
    hand.Wait(0.8);
    EXPECT_TRUE(IsRevealed());
    hand.Key(Key::Enter);
    hand.Wait(0.5);
    EXPECT_FALSE(IsRevealed());
    ReturnToTown();
    EXPECT_FALSE(IsRevealed());
}

// Some answers also come after each login.
TEST_F(DrawsTest, TheTownShowsOnceWhatCameAsTheGameWasKilled) {
    ASSERT_TRUE(EntersTown());
    hand.Wait(1);
    LostAnswer::Expect<S2C_WeeklyLuckyTurntableInfo>();
    service->Step([&] { Goods::Give(*service, QuillonNetwork::player().UserId, 2311, "", 7); });
    auto isShown = [] {
        const auto* won = UIPanelManager::GetPanel("NewOpenGetItemsNotification");
        return won && won->IsShow();
    };
    for (bool isFirst : {true, false}) {
        Kill();
        Start();
        ASSERT_TRUE(EntersTown());
        EXPECT_EQ(Comes(isShown, 3), isFirst);
    }
}

}  // namespace
