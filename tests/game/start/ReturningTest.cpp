#include "game/account/Send.h"
#include "game/protocol/messages/PlayerReturnMessages.h"
#include "service/kit/Periods.h"
#include "service/kit/Registered.h"
#include "tests/game/PlayedGame.h"

using namespace vobrk;

namespace {

struct ReturningTest : PlayedGame {};

TEST_F(ReturningTest, TheTownWelcomesAPlayerWhoWasAway) {
    service->isEverythingOpen = true;
    ASSERT_TRUE(EntersTown());
    hand.Wait(2);
    const std::string uid = QuillonNetwork::player().UserId;
    service->Step([&] {
        const int64_t today = Periods::Of(Periods::Daily, service->Now());
        Periods::SetNumber(*service, uid, "last day in town", Periods::Ever, today - 14);
    });
    for (auto hear : ClockHearer::All()) hear(*service, *service->FindSession(uid));
    Send(C2S_PlayerReturn());  // as after each arrival
    EXPECT_TRUE(Shows("打开看看"));
    hand.Look("return-town");
    Press("envolope");
    EXPECT_TRUE(Shows("去看看"));
    hand.Wait(1);
    hand.Look("return-town-letter");
    Press("去看看");
    EXPECT_TRUE(Shows("签到领取"));
    Press("指引");
    EXPECT_TRUE(Shows("悬赏任务"));
    hand.Look("return-town-guide");
}

}  // namespace
