#include "game/config/tables/Modes.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/PetMessages.h"
#include "service/kit/Tasks.h"
#include "tests/service/HasBegun.h"
#include "tests/service/OwnService.h"

using namespace vobrk;

namespace {

struct ClockTest : OwnService {
    // With a year's lead, as a device may have whose player has set its clock for another game.
    ClockTest() : OwnService(1'700'000'000'000 + year) {}
    static constexpr int64_t day = 86'400'000, year = 365 * day;
};

TEST_F(ClockTest, AYearAheadHoldsNothingUpLater) {
    Player player(*service);
    player.Begin("abc");
    const auto bounty = [&] { return Tasks::Of(*service, player.uid, "bounties").at(0); };
    Tasks::Count(*service, player.uid, "bounties", bounty().id, 1);
    EXPECT_EQ(bounty().num, 1);
    player.Tell(C2S_FactorData());  // breaks the free egg
    player.Tell(C2S_ExtractSigil());
    EXPECT_EQ(player.Told<S2C_ExtractSigil>().rtCode, 2001);

    now -= year;
    EXPECT_EQ(player.Login({{"loginType", "-1"}, {"uid", player.uid}, {"did", "abc"}}), 2001);
    EXPECT_EQ(bounty().num, 0);
    player.Tell(C2S_Smashegg());
    EXPECT_EQ(player.Told<S2C_Smashegg>().price, 0);
    player.Tell(C2S_ExtractSigil());
    EXPECT_EQ(player.Told<S2C_ExtractSigil>().rtCode, 2001);
    C2S_Count run;
    run.roomId = "run";
    run.passCountConfig = "-s";
    HasBegun(*service, run, {player.uid});
    player.Tell(run);
    EXPECT_EQ(player.Told<S2C_CountConfirm>().countRoomNameArray.size(), 1u);

    const auto& modes = AffixationConfig::Instance->rowList();
    const auto mode = std::ranges::find_if(modes, [](auto& row) { return row.FreeEnterNum > 0; });
    ASSERT_NE(mode, modes.end());
    service->accounts.Spend(player.uid, mode->FreeType.at(0), 100);
    now += day;
    player.Login({{"loginType", "-1"}, {"uid", player.uid}, {"did", "abc"}});
    EXPECT_EQ(service->accounts.Balance(player.uid, mode->FreeType[0]), mode->FreeEnterNum);
}

}  // namespace
