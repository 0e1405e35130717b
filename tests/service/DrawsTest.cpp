#include <gmock/gmock.h>

#include "game/config/GoodsType.h"
#include "game/config/tables/CardPools.h"
#include "game/config/tables/Cards.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/protocol/messages/CardMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/RelicMessages.h"
#include "service/Content.h"
#include "service/Goods.h"
#include "service/kit/Periods.h"
#include "tests/Ids.h"
#include "tests/service/Player.h"

using namespace vobrk;
using testing::Each;
using testing::ElementsAre;
using testing::SizeIs;

namespace {

constexpr int essence = 100000, bronzeKey = 2331, starKey = 2334;
const std::string base = "Pool_Base";

struct DrawsTest : testing::Test {
    DrawsTest() {
        LoadContent();
        player.Begin("abc");
    }
    void Give(int material, int num) {
        service.Step([&] { service.accounts.Credit(player.uid, material, num); });
    }
    int Balance(int material) { return service.accounts.Balance(player.uid, material); }
    size_t Cards() { return service.profiles.Of(player.uid).newCardDataArray.size(); }

    S2C_RandomCardPool Draw(int num, int costIndex = 2, const std::string& pool = base) {
        C2S_RandomCardPool request;
        request.newCardPoolConfig = pool;
        request.num = num;
        request.costIndex = costIndex;
        player.Tell(request);
        return player.Told<S2C_RandomCardPool>();
    }
    S2C_RandomCardReward TakeGift(const std::string& pool = base) {
        C2S_RandomCardReward request;
        request.newCardPoolConfig = pool;
        player.Tell(request);
        return player.Told<S2C_RandomCardReward>();
    }
    S2C_RelicsDrawGet DrawRelics(int drawID, int count) {
        C2S_RelicsDrawGet request;
        request.drawID = drawID;
        request.drawCount = count;
        player.Tell(request);
        return player.Told<S2C_RelicsDrawGet>();
    }
    S2C_NewPlayerRevel FirstDraws(int type = 0, const BaseProtocol::Ints& steps = {}) {
        C2S_NewPlayerRevel request;
        request.receiveRevelType = type;
        request.receiveIndex = steps;
        player.Tell(request);
        return player.Told<S2C_NewPlayerRevel>();
    }

    int64_t now = 1'700'000'000'000;
    Service service{{.file = "", .now = [this] { return now; }}};
    Player player{service};
};

TEST_F(DrawsTest, CardsAndWhatComesWithThemAreInTheAccount) {
    Give(scroll, 40);
    size_t owned = Cards();
    for (int round = 1; round <= 4; round++) {
        const S2C_RandomCardPool drawn = Draw(10);
        ASSERT_EQ(drawn.rtCode, done);
        ASSERT_THAT(drawn.newCardPackgeArray, SizeIs(10));
        ASSERT_THAT(drawn.materialDataArray, SizeIs(10));
        ASSERT_THAT(drawn.materialessenceDataArray, SizeIs(11));
        EXPECT_EQ(drawn.cardPoolData.rewardNum, round * 10);
        for (size_t i = 0; i < 10; i++) {
            const auto& row = *NewCardPackageConfig::Instance->Get(drawn.newCardPackgeArray[i]);
            EXPECT_FALSE(row.IsCollect);
            const MaterialData& pieces = drawn.materialDataArray[i];
            EXPECT_EQ(pieces.id, pieces.num > 0 ? row.MaterialConfig : 0);
            owned += pieces.num == 0;
        }
        EXPECT_EQ(Cards(), owned);
    }
    EXPECT_EQ(Balance(scroll), 0);
    EXPECT_GE(Balance(essence), 40 * 2);
    EXPECT_EQ(service.profiles.Of(player.uid).totalRandomCardNum, 40);

    const S2C_RandomCardReward gift = TakeGift();
    EXPECT_EQ(gift.rtCode, done);
    EXPECT_EQ(gift.cardPoolData.rewardNum, 0);
    ASSERT_THAT(gift.newCardPackge, SizeIs(1));
    EXPECT_EQ(NewCardPackageConfig::Instance->Get(gift.newCardPackge[0])->Rarity, 3);
    EXPECT_EQ(TakeGift().rtCode, ApiMessage::NotReached);
}

TEST_F(DrawsTest, LiarsDrawNothing) {
    Give(scroll, 9);
    Give(diamond, 149);
    const size_t owned = Cards();
    EXPECT_EQ(Draw(10).rtCode, ApiMessage::NotEnough);
    EXPECT_EQ(Draw(1, 0).rtCode, ApiMessage::NotEnough);
    for (int num : {0, -1, 2, 1000, INT32_MAX, INT32_MIN}) EXPECT_NE(Draw(num).rtCode, done) << num;
    for (int cost : {-1, 3, INT32_MAX}) EXPECT_NE(Draw(1, cost).rtCode, done) << cost;
    EXPECT_EQ(Draw(1, 2, "no pool").rtCode, ApiMessage::NotOpen);
    EXPECT_NE(TakeGift().rtCode, done);
    EXPECT_NE(TakeGift("").rtCode, done);
    Give(bronzeKey, 3);
    for (int count : {0, -1, 4, 51, INT32_MAX}) EXPECT_NE(DrawRelics(11, count).rtCode, done) << count;
    for (int pool : {0, 1, 15, -11}) EXPECT_NE(DrawRelics(pool, 1).rtCode, done) << pool;
    EXPECT_EQ(Cards(), owned);
    EXPECT_EQ(Balance(scroll), 9);
    EXPECT_EQ(Balance(bronzeKey), 3);
    EXPECT_EQ(Balance(essence), 0);
}

TEST_F(DrawsTest, TwoSchoolsHaveTheirWeek) {
    Give(scroll, 4);
    std::set<std::string> seen;
    for (int week = 0; week < 4; week++, now += 7 * day) {
        player.Tell(C2S_RefreshCardPool());
        const auto pools = player.Told<S2C_RefreshCardPool>().refreshCardpoolData;
        ASSERT_THAT(pools, SizeIs(2));
        EXPECT_EQ(pools[0].overTime, -1);
        EXPECT_EQ(pools[1].overTime, Periods::EndOf(Periods::Weekly, now));
        const std::string pool = pools[1].cardpoolCofing;
        for (const std::string& closed : seen) EXPECT_EQ(Draw(1, 2, closed).rtCode, ApiMessage::NotOpen);
        seen.insert(pool);
        const S2C_RandomCardPool drawn = Draw(1, 2, pool);
        ASSERT_EQ(drawn.rtCode, done);
        const auto& cards = NewCardPoolConfig::Instance->Get(pool)->OnlyNewCardPackageConfig;
        EXPECT_THAT(cards, testing::Contains(std::string(drawn.newCardPackgeArray[0])));
    }
    EXPECT_THAT(seen, SizeIs(4));
    player.Tell(C2S_RefreshCardPool());
    const auto pools = player.Told<S2C_RefreshCardPool>().refreshCardpoolData;
    ASSERT_THAT(pools, SizeIs(3));
    EXPECT_EQ(pools[2].overTime, -1) << "from the 29th day on there is one from afar, which stays";
}

TEST_F(DrawsTest, RelicsBringPointsAndThoseMilestones) {
    constexpr int silverKey = 2332, refinedStone = 5006;
    auto milestones = [&] {
        player.Tell(C2S_RelicsDrawScoreRewardGet());
        return player.Told<S2C_OpenBox>();
    };
    EXPECT_EQ(milestones().rtCode, ApiMessage::NotReached);
    Give(starKey, 23);
    int relics = 0;
    for (int num : {10, 10, 3}) {
        const S2C_RelicsDrawGet drawn = DrawRelics(14, num);
        ASSERT_EQ(drawn.rtCode, done);
        EXPECT_THAT(drawn.itemData.typeArray, SizeIs(num + 1));
        EXPECT_EQ(drawn.itemData.numArray[0], -num);
        for (size_t i = 1; i < drawn.itemData.typeArray.size(); i++) {
            const bool isRelic = drawn.itemData.typeArray[i] == static_cast<int>(GoodsType::Relic);
            EXPECT_EQ(isRelic, !drawn.itemData.configArray[i].empty());
            relics += isRelic;
        }
        EXPECT_GT(drawn.relicsDrawInfo.guaranteeCount[3], 0);
    }
    EXPECT_GE(relics, 1);
    EXPECT_EQ(std::ssize(service.profiles.Of(player.uid).relicData), relics);
    EXPECT_EQ(Balance(starKey), 0);

    player.Tell(C2S_RelicsDrawInfo());
    EXPECT_EQ(player.Told<S2C_RelicsDrawInfo>().score, 92);
    const S2C_OpenBox goods = milestones();
    EXPECT_EQ(goods.rtCode, done);
    EXPECT_THAT(goods.typeArray, SizeIs(18));
    EXPECT_EQ(Balance(silverKey), 5);
    EXPECT_EQ(Balance(refinedStone), 5 * 5);
    const auto info = player.Told<S2C_RelicsDrawInfo>();
    EXPECT_EQ(info.score, 2);
    EXPECT_EQ(info.totalScore, 92);
    EXPECT_THAT(info.scoreRewardState, Each(0));
    EXPECT_EQ(milestones().rtCode, ApiMessage::NotReached);
}

TEST_F(DrawsTest, FirstDrawsAreRewardedOnce) {
    constexpr int cards = 1, relics = 3;
    EXPECT_THAT(FirstDraws().cardStatus, ElementsAre(0, 0, 0, 0, 0));
    EXPECT_EQ(FirstDraws(cards, {0}).rtCode, ApiMessage::NotReached);
    Give(scroll, 100);
    for (int i = 0; i < 3; i++) Draw(10);
    EXPECT_THAT(FirstDraws().cardStatus, ElementsAre(1, 1, 0, 0, 0));
    EXPECT_EQ(FirstDraws(cards, {0, 0}).rtCode, ApiMessage::Taken);
    EXPECT_THAT(FirstDraws(cards, {0, 1}).cardStatus, ElementsAre(2, 2, 0, 0, 0));
    EXPECT_THAT(player.Told<S2C_OpenBox>().numArray, ElementsAre(1, 2));
    EXPECT_EQ(Balance(scroll), 73);
    for (int step : {0, 2, 4, 5, -1}) EXPECT_NE(FirstDraws(cards, {step}).rtCode, done) << step;
    for (int type : {2, 4, -1}) EXPECT_NE(FirstDraws(type, {0}).rtCode, done) << type;
    for (int i = 0; i < 7; i++) Draw(10);
    EXPECT_EQ(FirstDraws(cards, {2, 3, 4}).rtCode, done);
    EXPECT_EQ(Balance(diamond), 300);

    Give(bronzeKey, 3);
    DrawRelics(11, 3);
    EXPECT_THAT(FirstDraws().relicsStatus, ElementsAre(1, 0, 0, 0));
    now += 14 * day;
    EXPECT_EQ(FirstDraws(relics, {0}).rtCode, ApiMessage::NotOpen);
}

}  // namespace
