#include <gmock/gmock.h>

#include "game/config/tables/Relics.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/RelicMessages.h"
#include "service/Content.h"
#include "service/Goods.h"
#include "tests/Ids.h"
#include "tests/service/Player.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

constexpr int stone = 5006, holyStone = 5007;
constexpr const char *tooth = "Hunter_Tooth", *buckle = "Guard_Buckle", *strap = "Hunter_Strap";
constexpr int ofTooth = 300001, ofBuckle = 300006, ofStrap = 300003;

struct RelicsTest : testing::Test {
    RelicsTest() {
        LoadContent();
        player.Begin("abc");
        for (int material : {diamond, fluorite}) Empty(material);
    }
    void Empty(int material) {
        service.Step([&] { service.accounts.Spend(player.uid, material, Balance(material)); });
    }
    void Give(int material, int num) {
        service.Step([&] { service.accounts.Credit(player.uid, material, num); });
    }
    int Balance(int material) { return service.accounts.Balance(player.uid, material); }
    void Own(const std::string& id, int level, int star) {
        service.Step([&] {
            service.profiles.Change(player.uid, [&](S2C_Login& profile) {
                S2C_RelicsData& relic = FindOrAdd(profile.relicData, &S2C_RelicsData::relicsID, id);
                relic.level = level;
                relic.star = star;
            });
        });
    }
    S2C_RelicsData Relic(const std::string& id) {
        for (const S2C_RelicsData& relic : service.profiles.Of(player.uid).relicData)
            if (relic.relicsID == id) return relic;
        return {};
    }
    int Complete(const std::string& id) {
        C2S_RelicsComplete request;
        request.relicsID = id;
        player.Tell(request);
        return player.Told<S2C_RelicsDatas>().rtCode;
    }
    int Raise(const BaseProtocol::Strings& ids, bool isStar, const BaseProtocol::Ints& materials = {},
              const BaseProtocol::Ints& nums = {}) {
        C2S_RelicsLevelUp request;
        request.relicsID = ids;
        request.isStar = isStar;
        request.materialID = materials;
        request.materialNum = nums;
        player.Tell(request);
        return player.Told<S2C_RelicsDatas>().rtCode;
    }
    int Make(const BaseProtocol::Ints& materials, const BaseProtocol::Ints& nums) {
        C2S_RelicsSynthesis request;
        request.materialID = materials;
        request.materialNum = nums;
        player.Tell(request);
        return player.Told<S2C_OpenBox>().rtCode;
    }

    Service service{{.file = ""}};
    Player player{service};
};

TEST_F(RelicsTest, TenPiecesMakeOneOnce) {
    EXPECT_EQ(Complete(tooth), ApiMessage::NotEnough);
    Give(ofTooth, 25);
    EXPECT_EQ(Complete(tooth), done);
    EXPECT_EQ(Balance(ofTooth), 15);
    for (const char* id : {tooth, "", "no relic"}) EXPECT_NE(Complete(id), done) << id;
    EXPECT_EQ(Balance(ofTooth), 15);
    EXPECT_THAT(service.profiles.Of(player.uid).relicData, SizeIs(1));
}

TEST_F(RelicsTest, ALevelTakesItsPriceAndMakesStonesOnlyWhenAsked) {
    EXPECT_NE(Raise({tooth}, false), done) << "it isn't owned";
    Own(tooth, 4, 0);
    Give(fluorite, 160 + 60);
    Give(diamond, 20);
    Give(stone, 1);  // of two
    EXPECT_EQ(Raise({tooth}, false, {fluorite, stone}, {0, 0}), ApiMessage::NotEnough);
    EXPECT_EQ(Balance(fluorite), 220);
    EXPECT_EQ(Raise({tooth}, false, {fluorite, stone, fluorite, diamond}, {1, 1, 1, 1}), done);
    for (int material : {fluorite, diamond, stone}) EXPECT_EQ(Balance(material), 0) << material;
    EXPECT_EQ(Relic(tooth).level, 5);

    // Holy stones from stones that have to be made themselves.
    Own(tooth, 8, 0);
    Give(fluorite, 330 + 2 * 60 - 1);
    Give(diamond, 40 + 2 * 20);
    Give(stone, 1);
    const BaseProtocol::Ints made = std::vector<int>(7);
    EXPECT_EQ(Raise({tooth}, false, made, made), ApiMessage::NotEnough);
    Give(fluorite, 1);
    EXPECT_EQ(Raise({tooth}, false, made, made), done);
    for (int material : {fluorite, diamond, stone}) EXPECT_EQ(Balance(material), 0) << material;

    Give(fluorite, 10000);
    Own(tooth, 12, 0);
    Own(buckle, 0, 0);  // has stars alone
    EXPECT_NE(Raise({tooth}, false), done);
    EXPECT_NE(Raise({buckle}, false), done);
    EXPECT_EQ(Balance(fluorite), 10000);
}

TEST_F(RelicsTest, StarsTakePiecesAndAwakeningThoseOfItsRarity) {
    Own(tooth, 0, 0);
    Own(strap, 0, 4);
    Give(ofTooth, 10);
    Give(ofStrap, 29);
    EXPECT_EQ(Raise({tooth, strap}, true), ApiMessage::NotEnough);
    EXPECT_EQ(Relic(tooth).star, 0) << "all or none";
    Give(ofStrap, 1);
    EXPECT_NE(Raise({tooth, tooth}, true), done);
    EXPECT_EQ(Raise({tooth, strap}, true), done);
    EXPECT_EQ(Relic(strap).star, 5);
    EXPECT_EQ(Balance(ofStrap), 0);

    Own(tooth, 0, 5);
    Own(buckle, 0, 4);
    Give(ofTooth, 40);
    Give(ofBuckle, 50);
    Give(ofStrap, 50);
    auto awake = [&](const BaseProtocol::Ints& pieces, const BaseProtocol::Ints& nums) {
        return Raise({tooth}, true, pieces, nums);
    };
    EXPECT_NE(awake({ofTooth, ofBuckle}, {10, 20}), done) << "the buckle needs its pieces itself";
    Own(buckle, 0, 5);
    const std::pair<BaseProtocol::Ints, BaseProtocol::Ints> wrong[] = {
        {{}, {}},
        {{ofBuckle}, {29}},
        {{ofBuckle}, {31}},
        {{ofStrap}, {30}},
        {{fluorite}, {30}},
        {{ofBuckle, ofTooth}, {60, -30}},
        {{ofBuckle}, {30, 1}},
        {{ofTooth}, {30}},  // has ten to spare
    };
    for (auto& [pieces, nums] : wrong) EXPECT_NE(awake(pieces, nums), done) << nums.size();
    EXPECT_EQ(Balance(ofTooth) + Balance(ofBuckle) + Balance(ofStrap), 140);
    EXPECT_EQ(awake({ofTooth, ofBuckle}, {10, 20}), done);
    EXPECT_EQ(Balance(ofTooth), 0);
    EXPECT_EQ(Balance(ofBuckle), 30);
    EXPECT_EQ(Relic(tooth).star, 6);
    EXPECT_NE(awake({ofBuckle}, {30}), done);
}

TEST_F(RelicsTest, StonesAreMadeOfWhatIsThere) {
    Give(fluorite, 180);
    Give(diamond, 100);
    EXPECT_EQ(Make({stone}, {4}), ApiMessage::NotEnough);
    EXPECT_EQ(Make({stone}, {3}), done);
    EXPECT_EQ(Make({holyStone}, {1}), done);
    EXPECT_EQ(Balance(holyStone), 1);
    for (int material : {fluorite, diamond, stone}) EXPECT_EQ(Balance(material), 0) << material;
    for (int num : {0, -1, INT32_MIN, INT32_MAX}) EXPECT_NE(Make({stone}, {num}), done) << num;
    EXPECT_NE(Make({diamond}, {1}), done);
    EXPECT_NE(Make({}, {}), done);
    EXPECT_EQ(Balance(stone), 0);
}

}  // namespace
