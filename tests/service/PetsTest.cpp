// Pets are bought and fed, and wear sigils: none that the account doesn't have, and none twice.
#include <gmock/gmock.h>

#include "engine/platform/SaveFiles.h"
#include "game/config/GoodsType.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/PetMessages.h"
#include "service/Content.h"
#include "service/Goods.h"
#include "tests/Ids.h"
#include "tests/TestFolder.h"
#include "tests/service/Player.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

constexpr int food = 2303, ticket = 42, might1 = 3111, might2 = 3112, might3 = 3113, might4 = 3114,
              magic1 = 3121;

struct PetsTest : testing::Test {
    TestFolder folder;
    int64_t now = 1'700'000'000'000;
    std::optional<Service> service;
    std::optional<Player> player;
    PetsTest() {
        SaveFiles::SetRoot(folder.path);
        LoadContent();
        service.emplace(ServiceSettings{.file = "", .now = [this] { return now; }});
        player.emplace(*service);
        player->Begin("aaa");
    }
    void Have(int material, int amount) {
        const int more = amount - Left(material);
        more > 0 ? service->accounts.Credit(player->uid, material, more)
                 : service->accounts.Spend(player->uid, material, -more);
    }
    int Left(int material) { return service->accounts.Balance(player->uid, material); }
    void OwnWolf() {
        service->Step(
            [&] { Goods::Give(*service, player->uid, static_cast<int>(GoodsType::Pet), "PetWolf", 1); });
    }
    S2C_PetData Pet(size_t place = 0) { return service->profiles.Of(player->uid).petdata.at(place); }

    template <class Reply, class Request>
    Reply Ask(const Request& request) {
        player->Tell(request);
        return player->Told<Reply>();
    }
    int16_t Buy(const std::string& id) {
        C2S_UnlockPet request;
        request.petId = id;
        return Ask<S2C_UnlockPet>(request).rtCode;
    }
    int16_t Use(const std::string& id, bool isMeant) {
        C2S_UsePet request;
        request.petId = id;
        request.iswear = isMeant;
        return Ask<S2C_UsePet>(request).rtCode;
    }
    int16_t Raise(int type, const std::string& id = "PetWolf") {
        C2S_UpgradePet request;
        request.petId = id;
        request.type = type;
        return Ask<S2C_UpgradePet>(request).rtCode;
    }
    int16_t Wear(int sigil, int slot, int type = 0) {
        C2S_EquipPetSigil request;
        request.petId = "PetWolf";
        request.sigilId = sigil;
        request.index = slot;
        request.type = type;
        return Ask<S2C_EquipPetSigil>(request).rtCode;
    }
    S2C_ForgePetSigil Craft(const std::vector<int>& ids, const std::vector<int>& nums) {
        C2S_ForgePetSigil request;
        request.sigilIdArray = ids;
        request.sigilNumArray = nums;
        return Ask<S2C_ForgePetSigil>(request);
    }
    S2C_ExtractSigil Draw(int kind, int type, int num) {
        C2S_ExtractSigil request;
        request.extractType = kind;
        request.type = type;
        request.num = num;
        return Ask<S2C_ExtractSigil>(request);
    }
};

TEST_F(PetsTest, AreBoughtOnceAndOneGoesAlong) {
    Have(diamond, 1199);
    EXPECT_NE(Buy("PetDrake"), done);
    Have(diamond, 3000);
    EXPECT_EQ(Buy("PetDrake"), done);
    for (const char* other : {"PetDrake", "PetWolf", "Slime", ""}) EXPECT_NE(Buy(other), done) << other;
    EXPECT_EQ(Left(diamond), 1800);
    OwnWolf();
    EXPECT_EQ(Use("PetDrake", true), done);
    EXPECT_EQ(Use("PetWolf", true), done);
    EXPECT_FALSE(Pet(0).iswear);
    EXPECT_TRUE(Pet(1).iswear);
    EXPECT_NE(Use("PetStarfish", true), done);
    EXPECT_TRUE(Pet(1).iswear);
    EXPECT_EQ(Use("PetWolf", false), done);
    EXPECT_FALSE(Pet(1).iswear);
}

TEST_F(PetsTest, GrowByTenLevelsForEachStar) {
    EXPECT_NE(Raise(1), done) << "it isn't there";
    OwnWolf();
    EXPECT_NE(Raise(1), done) << "it is hungry";
    EXPECT_NE(Raise(0), done) << "too early";
    Have(food, 4 * 10 + 5 * 15);
    for (int level = 2; level <= 10; level++) EXPECT_EQ(Raise(1), done) << level;
    EXPECT_EQ(Left(food), 0);
    Have(food, 100'000);
    EXPECT_NE(Raise(1), done) << "first the star";
    EXPECT_NE(Raise(0), done) << "which takes fluorite as well";
    EXPECT_EQ(Left(food), 100'000);
    Have(fluorite, 100'000);
    EXPECT_EQ(Raise(0), done);
    EXPECT_THAT(Pet().petgemarray, ElementsAre(0, 0, -1, -1, -1));
    for (int i = 0; i < 100; i++) Raise(1), Raise(0);
    EXPECT_EQ(Pet().petlevel, 50);
    EXPECT_EQ(Pet().petstarlevel, 5);
    EXPECT_THAT(Pet().petgemarray, ElementsAre(0, 0, 0, 0, 0));
    EXPECT_EQ(Left(fluorite), 100'000 - 100 - 200 - 300 - 400);
}

TEST_F(PetsTest, WearWhatFitsAndGiveItBack) {
    OwnWolf();
    EXPECT_NE(Wear(might1, 0), done) << "none there";
    Have(might1, 1);
    Have(might2, 1);
    Have(magic1, 1);
    EXPECT_NE(Wear(magic1, 0), done) << "another kind";
    EXPECT_NE(Wear(magic1, 1), done) << "locked";
    for (int slot : {-1, 5, INT32_MAX}) EXPECT_NE(Wear(might1, slot), done) << slot;
    for (int sigil : {0, -1, diamond, 2303}) EXPECT_NE(Wear(sigil, 0), done) << sigil;
    EXPECT_EQ(Wear(might1, 0), done);
    EXPECT_EQ(Wear(might2, 0), done) << "in its place";
    EXPECT_EQ(Left(might1), 1);
    EXPECT_EQ(Left(might2), 0);
    EXPECT_NE(Wear(might1, 0, 1), done) << "isn't worn";
    EXPECT_EQ(Wear(might2, 0, 1), done);
    EXPECT_NE(Wear(might2, 0, 1), done);
    EXPECT_EQ(Left(might2), 1);
    EXPECT_EQ(Left(magic1), 1);
}

TEST_F(PetsTest, ThreeOfAKindMakeABetterOne) {
    Have(might1, 10);
    Have(might4, 9);
    EXPECT_NE(Craft({might1}, {2}).rtCode, done);
    for (auto& [ids, nums] :
         std::vector<std::pair<std::vector<int>, std::vector<int>>>{{{might1}, {11}},
                                                                    {{might1, might1}, {6, 6}},
                                                                    {{might1}, {-3}},
                                                                    {{might1}, {}},
                                                                    {{food}, {3}},
                                                                    {{might4}, {9}},
                                                                    {{}, {}}})
        EXPECT_NE(Craft(ids, nums).rtCode, done);
    EXPECT_EQ(Left(might1), 10);
    const auto made = Craft({might1}, {10});
    EXPECT_EQ(made.rtCode, done);
    ASSERT_EQ(made.materialData.size(), 2u) << "the sigils in between aren't listed";
    EXPECT_EQ(Left(might1), 1);
    EXPECT_EQ(Left(might2), 0);
    EXPECT_EQ(Left(might3), 1);
}

TEST_F(PetsTest, SigilsAreFreeNowAndThen) {
    EXPECT_EQ(Draw(0, fluorite, 0).rtCode, done);
    EXPECT_NE(Draw(0, fluorite, 0).rtCode, done);
    EXPECT_EQ(Draw(1, ticket, 0).rtCode, done);
    const auto times = Ask<S2C_CondensedTime>(C2S_CondensedTime());
    constexpr int64_t day = 24 * 3600;
    EXPECT_GT(times.magicTime, 0);
    EXPECT_LE(times.magicTime, day);
    EXPECT_EQ(times.advancedTime, times.magicTime + 2 * day);
    now += times.magicTime * 1000;
    EXPECT_EQ(Draw(0, fluorite, 0).rtCode, done);
    EXPECT_NE(Draw(1, ticket, 0).rtCode, done);

    Have(fluorite, 150);
    Have(ticket, 20);
    for (auto [kind, type, num] : {std::tuple{0, fluorite, 1},
                                   {0, ticket, 1},
                                   {1, fluorite, 150},
                                   {2, ticket, 1},
                                   {-1, fluorite, 150},
                                   {0, fluorite, -150},
                                   {1, food, 1}})
        EXPECT_NE(Draw(kind, type, num).rtCode, done) << kind << " " << type << " " << num;
    EXPECT_EQ(Draw(0, fluorite, 150).rtCode, done);
    EXPECT_EQ(Left(fluorite), 0);
    for (int i = 0; i < 20; i++) {
        const auto drawn = Draw(1, ticket, 1);
        ASSERT_EQ(drawn.rtCode, done);
        const int rarity = drawn.boxdata.typeArray.at(0) % 10;
        EXPECT_TRUE(rarity == 2 || rarity == 3) << rarity;
    }
    EXPECT_NE(Draw(1, ticket, 1).rtCode, done);
}

}  // namespace
