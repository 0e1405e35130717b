#include <gmock/gmock.h>

#include "game/config/GoodsType.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/AnniversaryMessages.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"
#include "service/Content.h"
#include "service/Goods.h"
#include "tests/Ids.h"
#include "tests/service/Player.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

// Games with cards over a picture, as a thief plays them.
struct CardGamesTest : testing::Test {
    CardGamesTest() {
        LoadContent();
        player.Begin("guest");
    }
    int Flip(int count, bool isNext = false) {
        C2S_ActivityFlipCard request;
        request.flipCount = count;
        request.isNext = isNext;
        player.Tell(request);
        state = player.Told<S2C_ActivityFlipCardInfo>();
        return state.rtCode;
    }
    void Give(int material, int num) {
        service.Step([&] { Goods::Give(service, player.uid, material, "", num); });
    }

    int64_t now = 1'797'199'200'000;  // a Monday at six
    Service service{{.file = "", .now = [this] { return now; }}};
    Player player{service};
    S2C_ActivityFlipCardInfo state;
};

TEST_F(CardGamesTest, FlipCardsGiveNothingForNothing) {
    for (int week = 0; week < 4; week++, now += 7 * day) {
        player.Tell(C2S_ActivityFlipCardInfo());
        if (player.Told<S2C_ActivityFlipCardInfo>().season > 0) break;
        EXPECT_EQ(Flip(1), ApiMessage::NotOpen);
    }
    EXPECT_THAT((std::vector{Flip(1), Flip(0), Flip(-5), Flip(1 << 30), Flip(0, true)}),
                ElementsAre(ApiMessage::NotEnough, ApiMessage::WrongRequest, ApiMessage::WrongRequest,
                            ApiMessage::WrongRequest, ApiMessage::WrongRequest));
    Give(oil, 20);
    EXPECT_THAT((std::vector{Flip(5), Flip(5), Flip(5), Flip(2), Flip(1), Flip(1)}),
                ElementsAre(done, done, done, ApiMessage::WrongRequest, done, ApiMessage::WrongRequest));
    EXPECT_EQ(service.accounts.Balance(player.uid, oil), 4);
    EXPECT_THAT((std::vector{Flip(0, true), Flip(0, true)}), ElementsAre(done, ApiMessage::WrongRequest));
    EXPECT_EQ(Flip(1), done);
    EXPECT_EQ(state.curPage, 1);
    now += 28 * day;  // the next round begins at the first page
    player.Tell(C2S_ActivityFlipCardInfo());
    state = player.Told<S2C_ActivityFlipCardInfo>();
    EXPECT_EQ(state.curPage, 0);
    EXPECT_EQ(std::ranges::count(state.cardStatus, 1), 0);
}

TEST_F(CardGamesTest, TheCakeIsForTwentyDrawsThatWerePaid) {
    constexpr int ticket = 2347;
    auto draw = [&](int type) {
        C2S_GetAnniversaryLotteryReward request;
        request.type = type;
        player.Tell(request);
        return player.Told<S2C_GetAnniversaryLotteryReward>().rtCode;
    };
    auto takeCake = [&] {
        player.Tell(C2S_AnniversaryCakeInfoData());
        return player.Told<S2C_AnniversaryCakeInfoData>().rtCode;
    };
    for (int week = 0; week < 4 && draw(0) == ApiMessage::NotOpen; week++) now += 7 * day;
    Give(ticket, 21);
    EXPECT_THAT((std::vector{draw(-1), draw(1000), draw(1), draw(1), draw(1), takeCake()}),
                ElementsAre(ApiMessage::WrongRequest, ApiMessage::WrongRequest, done, done, done, 4043));
    EXPECT_THAT((std::vector{draw(1), draw(1), draw(0), draw(0), takeCake(), takeCake()}),
                ElementsAre(done, ApiMessage::NotEnough, done, ApiMessage::NotEnough, done, 4043));
    EXPECT_TRUE(Goods::IsOwned(service, player.uid, static_cast<int>(GoodsType::Skin), "Bubble1"));
}

TEST_F(CardGamesTest, ACardOfThePictureTurnsOnceAndForOil) {
    auto turn = [&](int card) {
        C2S_WeeklyRequestTurnCard request;
        request.index = card;
        player.Tell(request);
        return player.Told<S2C_WeeklyCardTurnInfo>().rtCode;
    };
    auto goTo = [&](int page) {
        C2S_WeeklyRequestCardPage request;
        request.index = page;
        player.Tell(request);
        return player.Told<S2C_WeeklyCardTurnInfo>().rtCode;
    };
    for (int week = 0; week < 4 && turn(0) == ApiMessage::NotOpen; week++) now += 7 * day;
    EXPECT_EQ(turn(0), ApiMessage::NotEnough);
    Give(oil, 200);
    EXPECT_THAT((std::vector{turn(0), turn(0), turn(-1), turn(25), turn(64), goTo(1)}),
                ElementsAre(done, ApiMessage::WrongRequest, ApiMessage::WrongRequest,
                            ApiMessage::WrongRequest, ApiMessage::WrongRequest, ApiMessage::WrongRequest));
    for (int page = 0; page < 4; page++) {
        for (int card = page == 0; card < 25; card++) EXPECT_EQ(turn(card), done);
        EXPECT_THAT((std::vector{goTo(page), goTo(page + 2)}),
                    ElementsAre(ApiMessage::WrongRequest, ApiMessage::WrongRequest));
        EXPECT_EQ(goTo(page + 1), page < 3 ? done : ApiMessage::WrongRequest);
    }
    EXPECT_EQ(service.accounts.Balance(player.uid, oil), 100);
}

}  // namespace
