// Heroes are bought and grow, and none faster than its account can pay.
#include <gmock/gmock.h>

#include "engine/platform/SaveFiles.h"
#include "game/config/MoneyType.h"
#include "game/config/UnlockItem.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/RoleMessages.h"
#include "service/Content.h"
#include "tests/Ids.h"
#include "tests/TestFolder.h"
#include "tests/service/Player.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

constexpr int stars = static_cast<int>(MoneyType::Star);

struct HeroesTest : testing::Test {
    TestFolder folder;
    std::optional<Service> service;
    std::optional<Player> player;
    HeroesTest() {
        SaveFiles::SetRoot(folder.path);
        LoadContent();
        service.emplace();
        player.emplace(*service);
        player->Begin("aaa");
    }
    void Have(int material, int amount) {
        const int more = amount - service->accounts.Balance(player->uid, material);
        more > 0 ? service->accounts.Credit(player->uid, material, more)
                 : service->accounts.Spend(player->uid, material, -more);
    }
    int Left(int material) { return service->accounts.Balance(player->uid, material); }
    S2C_RoleData Role(int index) {
        return service->profiles.Of(player->uid).roleData.at(static_cast<size_t>(index));
    }
    template <class Reply, class Request>
    Reply Ask(Request request, const std::string& role = "BloodMage") {
        request.role = role;
        player->Tell(request);
        return player->Told<Reply>();
    }
    int Star(int level, const std::string& role = "BloodMage") {
        C2S_Powerup request;
        request.power = level;
        return Ask<S2C_Powerup>(request, role).rtCode;
    }
    int Point(int id) {
        C2S_AddPropertyPoint request;
        request.strengthenId = id;
        return Ask<S2C_AddPropertyPoint>(request).rtCode;
    }
    int Level(int type = 0) {
        C2S_LevelUpNewTalent request;
        request.type = type;
        return Ask<S2C_LevelUpNewTalent>(request).rtCode;
    }
    S2C_LearnNewTalent Learn(const std::vector<int>& talents, int page = 1000) {
        C2S_LearnNewTalent request;
        request.talentPageId = page;
        request.talentIdArray = talents;
        return Ask<S2C_LearnNewTalent>(request);
    }
};

TEST_F(HeroesTest, AreBoughtOnceAndRiseStarByStar) {
    Have(diamond, 1199);
    EXPECT_EQ(Ask<S2C_UnlockRole>(C2S_UnlockRole(), "Bowman").rtCode, 4010);
    EXPECT_EQ(Star(1, "Bowman"), 4055);
    Have(diamond, 2500);
    const auto bought = Ask<S2C_UnlockRole>(C2S_UnlockRole(), "Bowman");
    EXPECT_EQ(bought.rtCode, ApiMessage::Success);
    EXPECT_EQ(bought.moneyData.diamond, 1300);
    EXPECT_NE(Ask<S2C_UnlockRole>(C2S_UnlockRole(), "Bowman").rtCode, ApiMessage::Success);
    for (const char* nobody : {"Slime", "BloodMage5", "BloodMageInGuide", ""})
        EXPECT_NE(Ask<S2C_UnlockRole>(C2S_UnlockRole(), nobody).rtCode, ApiMessage::Success) << nobody;
    EXPECT_EQ(Left(diamond), 1300);

    Have(stars, 34);
    EXPECT_EQ(Star(2), 4011) << "one after the other";
    EXPECT_EQ(Star(1), ApiMessage::Success);
    EXPECT_EQ(Star(1), 4011);
    EXPECT_NE(Star(2), ApiMessage::Success) << "24 of 25";
    EXPECT_EQ(Left(stars), 24);
    EXPECT_EQ(Role(0).roleLevel, 1);
    Have(stars, 10'000);
    for (int level = 2; level <= 5; level++) EXPECT_EQ(Star(level), ApiMessage::Success);
    EXPECT_EQ(Star(6), 4011);
}

TEST_F(HeroesTest, GetNoMorePointsThanStars) {
    EXPECT_EQ(Point(10000), 4052);
    Have(stars, 1000);
    for (int level = 1; level <= 5; level++) Star(level);
    for (int foreign : {20000, 10005, 0, -1, 9999}) EXPECT_EQ(Point(foreign), 4050) << foreign;
    for (int i = 0; i < 2; i++) EXPECT_EQ(Point(10000), ApiMessage::Success);
    EXPECT_EQ(Point(10000), 4051) << "nine health is all there is";
    for (int other : {10001, 10002}) EXPECT_EQ(Point(other), ApiMessage::Success);
    EXPECT_EQ(Point(10003), ApiMessage::Success);
    EXPECT_EQ(Point(10003), 4052);

    Have(diamond, 49);
    EXPECT_NE(Ask<S2C_ResetPropertyPoint>(C2S_ResetPropertyPoint()).rtCode, ApiMessage::Success);
    EXPECT_EQ(Role(0).strengthenId.size(), 5u);
    Have(diamond, 100);
    EXPECT_EQ(Ask<S2C_ResetPropertyPoint>(C2S_ResetPropertyPoint()).rtCode, ApiMessage::Success);
    EXPECT_NE(Ask<S2C_ResetPropertyPoint>(C2S_ResetPropertyPoint()).rtCode, ApiMessage::Success);
    EXPECT_EQ(Left(diamond), 50);
    EXPECT_TRUE(Role(0).strengthenId.empty());
}

TEST_F(HeroesTest, LearnWhatTheirPointsAndTheTreeAllow) {
    EXPECT_EQ(Learn({101}).rtCode, 4021);
    EXPECT_NE(Level(), ApiMessage::Success);
    Have(dust, 1000);
    for (int i = 0; i < 3; i++) EXPECT_EQ(Level(), ApiMessage::Success);
    EXPECT_EQ(Left(dust), 1000 - 5 - 5 - 10);
    for (int type : {-1, 2, 1000}) EXPECT_EQ(Level(type), 4056);

    EXPECT_EQ(Learn({105}).rtCode, 4025) << "101 comes first";
    EXPECT_EQ(Learn({101, 101, 101}).rtCode, 4025) << "it has two levels";
    EXPECT_EQ(Learn({101, 101, 102, 103}).rtCode, 4021);
    for (const std::vector<int>& foreign :
         {std::vector<int>{201}, {0}, {-1}, std::vector<int>(1000, 101), {}})
        EXPECT_NE(Learn(foreign).rtCode, ApiMessage::Success);
    EXPECT_EQ(Learn({101}, 2000).rtCode, 4056);
    EXPECT_EQ(Learn({201}, 1001).rtCode, 4057);
    EXPECT_TRUE(Role(0).talentPageArray.empty());

    EXPECT_THAT(Learn({101}).talentIdArray, ElementsAre(101));
    EXPECT_THAT(Learn({101, 105}).talentIdArray, ElementsAre(101, 101, 105)) << "all levels of the page";
    EXPECT_EQ(Learn({102}).rtCode, 4021);

    C2S_ResetNewTalent reset;
    reset.talentPageId = 1000;
    Have(diamond, 50);
    EXPECT_EQ(Ask<S2C_ResetNewTalent>(reset).rtCode, ApiMessage::Success);
    EXPECT_NE(Ask<S2C_ResetNewTalent>(reset).rtCode, ApiMessage::Success);
    EXPECT_EQ(Left(diamond), 0);
    EXPECT_EQ(Learn({102, 103, 104}).rtCode, ApiMessage::Success);
    EXPECT_EQ(Role(0).talentPageArray.size(), 2u);
    EXPECT_TRUE(Role(0).talentPageArray[0].isWear);
}

TEST_F(HeroesTest, HaveOtherPointsForTheSecondPage) {
    Have(dust, 5);
    EXPECT_EQ(Level(1), ApiMessage::Success) << "for the price of its own first level";
    service->profiles.Change(player->uid, [](S2C_Login& profile) {
        profile.unlockItem.push_back(static_cast<int>(UnlockItem::SecondTalent));
    });
    EXPECT_EQ(Learn({101}).rtCode, 4021);
    EXPECT_EQ(Learn({201}, 1001).rtCode, ApiMessage::Success);
    EXPECT_EQ(Learn({202}, 1001).rtCode, 4021);
}

TEST_F(HeroesTest, AreKeptInPresetsThatTheAccountCanUse) {
    C2S_ShortcutUseData preset;
    preset.roleName = "BloodMage";
    preset.index = 4;
    auto save = [&] {
        player->Tell(preset);
        return player->Told<S2C_ShortcutUseData>().rtCode;
    };
    for (int i = 0; i < 100; i++) EXPECT_EQ(save(), ApiMessage::Success);
    EXPECT_EQ(service->profiles.Of(player->uid).shortcutUseDataArray.size(), 1u);
    for (auto [field, value] : {std::pair{&C2S_ShortcutUseData::index, 5},
                                {&C2S_ShortcutUseData::index, -1},
                                {&C2S_ShortcutUseData::tanlentPageindex, 2},
                                {&C2S_ShortcutUseData::cardPageindex, 99}}) {
        const int before = std::exchange(preset.*field, value);
        EXPECT_NE(save(), ApiMessage::Success) << value;
        preset.*field = before;
    }
    preset.petName = "PetWolf";
    EXPECT_NE(save(), ApiMessage::Success);
    preset.petName = "";
    preset.roleName = "Lilu";
    EXPECT_NE(save(), ApiMessage::Success);
}

}  // namespace
