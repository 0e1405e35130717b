#include <gmock/gmock.h>

#include "game/protocol/messages/SettlementMessages.h"
#include "service/Content.h"
#include "service/kit/Letters.h"
#include "tests/Ids.h"
#include "tests/service/Player.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

struct LettersTest : testing::Test {
    LettersTest() {
        LoadContent();
        player.Begin("abc");
    }
    std::vector<S2C_MailData> Box() {
        player.Login({{"loginType", "-1"}, {"uid", player.uid}, {"did", "abc"}});
        return Letters::Of(service, player.uid);
    }
    int Open(Player& who, int letter) {
        C2S_OpenMailTreasure request;
        request.mailId = letter;
        who.Tell(request);
        return who.Told<S2C_OpenMailTreasure>().rtCode;
    }
    int64_t now = 1'700'000'000'000;
    Service service{{.file = "", .now = [this] { return now; }}};
    Player player{service};
};

TEST_F(LettersTest, TheFirstVouchersComeAfterTheFirstRun) {
    EXPECT_TRUE(Box().empty());
    for (const char* room : {"1", "1", "2"}) {
        C2S_Count run;
        run.roomId = room;
        player.Tell(run);
    }
    const auto box = Box();
    ASSERT_EQ(box.size(), 1u);
    EXPECT_THAT(box[0].itemData.typeArray, ElementsAre(scroll, voucher));
    EXPECT_EQ(box[0].end - box[0].start, 30 * 86400);

    Player thief(service);
    thief.Begin("def");
    EXPECT_EQ(Open(thief, box[0].mailId), 4044);
    C2S_DeleteMail remove;
    remove.mailId = box[0].mailId;
    player.Tell(remove);  // too early: it still holds something
    EXPECT_THAT((std::vector{Open(player, box[0].mailId), Open(player, box[0].mailId)}),
                ElementsAre(2001, 4044));
    EXPECT_THAT(player.Told<S2C_OpenBox>().numArray, ElementsAre(3, 10));
    EXPECT_EQ(service.accounts.Balance(player.uid, voucher), 10);
    player.Tell(remove);
    EXPECT_TRUE(Box().empty());
}

TEST_F(LettersTest, ALookThatIsThereByNowComesAsCrystals) {
    constexpr int crystal = 4, frame = 25;
    S2C_MailData letter;
    service.Step([&] { letter = Letters::Send(service, player.uid, "", "", {{frame, "12000", 1}}); });
    EXPECT_EQ(Open(player, letter.mailId), 2001);
    EXPECT_EQ(service.accounts.Balance(player.uid, crystal), 20);
}

TEST_F(LettersTest, LettersLieThereForThirtyDays) {
    now += 2 * day;
    const auto box = Box();
    ASSERT_EQ(box.size(), 1u);
    now += 30 * day;
    EXPECT_EQ(Open(player, box[0].mailId), 4077);
    const auto later = Box();
    EXPECT_EQ(std::ranges::count(later, box[0].mailId, &S2C_MailData::mailId), 0);
    EXPECT_EQ(later.size(), 2u);
    EXPECT_EQ(Box().size(), 2u);
}

}  // namespace
