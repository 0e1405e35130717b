// What players bring into a run, and that nobody begins one with anything else.
#include <gmock/gmock.h>

#include "engine/platform/SaveFiles.h"
#include "game/config/tables/Cards.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "game/protocol/records/MyRoleData.h"
#include "service/HostedRoom.h"
#include "service/kit/ModeRun.h"
#include "tests/TestFolder.h"
#include "tests/service/Player.h"

using namespace vobrk;

namespace {

// Two who gather for a run; the first one leads.
struct Gathering {
    TestFolder folder;
    std::optional<Service> service;
    std::optional<Player> a, b;
    Gathering() {
        SaveFiles::SetRoot(folder.path);
        LoadContent();
        service.emplace();
        for (auto [player, name] : {std::pair{&a, "aaa"}, {&b, "bbb"}}) {
            player->emplace(*service);
            (*player)->Begin(name);
            (*player)->Ask(OperationCode::JoinGame,
                           {{ParameterCode::RoomName, "r"},
                            {ParameterCode::JoinMode, static_cast<uint8_t>(JoinMode::CreateIfNotExists)},
                            {ParameterCode::PlayerTTL, 10000},
                            {ParameterCode::EmptyRoomTTL, 10000}});
            (*player)->Bring();
        }
    }
    static void Write(Player& player, const Hashtable& properties) {
        player.Ask(OperationCode::SetProperties, {{ParameterCode::Properties, properties}});
    }
    void Begin() { Write(*a, {{"CustomPlayerTtl", -1}}); }
    bool IsIn(const Player& player) { return service->FindRoom("r")->HasPlace(player.uid); }
};
struct LoadoutTest : Gathering, testing::Test {};

TEST(LiarsTest, WhoeverBringsWhatTheAccountDoesntHaveIsSentOut) {
    S2C_RoleData strong;
    strong.role = "BloodMage";
    strong.roleLevel = 5;
    strong.strengthenId = {10000, 10000, 10002};
    S2C_RoleData foreign;
    foreign.role = "Lilu";
    foreign.roleLevel = 0;
    S2C_PetData pet;
    pet.petid = "PetWolf";
    pet.petlevel = 50;
    const std::pair<const char*, Value> lies[] = {
        {"PlayerRoleData", NetSystemManager::GetProtocolBytes(strong)},
        {"PlayerRoleData", NetSystemManager::GetProtocolBytes(foreign)},
        {"PlayerRoleData", Bytes{1, 2, 3}},
        {"PlayerPetData", NetSystemManager::GetProtocolBytes(pet)},
        {"PlayerWeapon", "rocket_001Weapon^$1^"},
        {"PlayerRelicsData", std::vector<std::string>{"Hunter_Tooth|99000"}},
        {"NewCardPackage", std::vector<int>{0, 1, 2}},
        {"playerData", "1~rocket_001Weapon^"},
        {"RandomCardRewardTimes", 99}};
    for (auto& [key, lie] : lies) {
        Gathering room;
        Player& liar = *room.b;
        room.Write(liar, {{key + std::string("2"), lie}});
        room.Begin();
        EXPECT_FALSE(room.IsIn(liar)) << key;
        EXPECT_TRUE(room.IsIn(*room.a)) << key;
        EXPECT_EQ(liar.link.GetState(), Link::State::Closed) << key;

        liar.link.Open("");
        liar.Login({{"loginType", "-1"}, {"uid", liar.uid}, {"did", "bbb"}});
        liar.Join("r", JoinMode::RejoinOnly);
        EXPECT_EQ(liar.Hear(OperationCode::JoinGame)->returnCode, ErrorCode::JoinFailedFoundExcludedUserId)
            << "by which its client says why";
    }
}

TEST_F(LoadoutTest, TheServiceKnowsWhoHasBegunARunTogether) {
    EXPECT_THAT(PartyOf(*service, b->uid, "r"), testing::ElementsAre(b->uid));
    Begin();
    Write(*a, {{"sceneName", "Castle"}});
    a->Ask(OperationCode::Leave);
    for (const Player& player : {std::cref(*a), std::cref(*b)})
        EXPECT_THAT(PartyOf(*service, player.uid, "r"), testing::ElementsAre(a->uid, b->uid));
    EXPECT_THAT(PartyOf(*service, b->uid, "another"), testing::ElementsAre(b->uid));
}

// Some runs begin without a gathering room.
TEST_F(LoadoutTest, NoSceneOfARunBeginsWithWhatIsntOnesOwn) {
    Write(*b, {{"PlayerWeapon2", "rocket_001Weapon^$1^"}});
    Write(*a, {{"sceneName", "Room"}});
    EXPECT_TRUE(IsIn(*b)) << "they gather";
    Write(*a, {{"sceneName", "EchoDream_Lanes"}});
    EXPECT_FALSE(IsIn(*b));
    EXPECT_TRUE(IsIn(*a));
}

TEST_F(LoadoutTest, TheOthersGatherOnWhenTheirLeaderIsSentOut) {
    Write(*a, {{"PlayerWeapon1", "rocket_001Weapon^$1^"}});
    Begin();
    EXPECT_FALSE(IsIn(*a));
    EXPECT_TRUE(IsIn(*b));
    Write(*b, {{"PlayerWeapon2", "1^"}});  // the run hasn't begun: all can still be changed
    Write(*b, {{"CustomPlayerTtl", -1}});
    EXPECT_TRUE(IsIn(*b));
}

TEST_F(LoadoutTest, WhatHasGrownComesAlongAndIsLetIn) {
    const std::string card = "Fire_FlameFusionCard";
    service->Step([&] {
        service->profiles.Change(b->uid, [&](S2C_Login& profile) {
            S2C_RoleData& hero = profile.roleData[0];
            hero.roleLevel = 2;
            hero.strengthenId = {10002, 10000};
            NewCardPageData& page = profile.NewCardPageDataArray.emplace_back();
            page.newCardPackageConfig = std::vector<BaseProtocol::String>{card};
            page.isWear = true;
        });
    });
    Begin();
    EXPECT_FALSE(IsIn(*b)) << "it brought less than it has now: its client would compute with another hero";

    const Hashtable own = LoadoutOf(Snapshot(*service, b->uid), "BloodMage", 2, 7).table;
    EXPECT_THAT(own.Get("NewCardPackage7", std::vector<int>()),
                testing::ElementsAre(CardConfig::Instance->TryGetListIndex(card)));
    const auto hero = RoomValue<std::shared_ptr<const MyRoleData>>::Read(own.Get("PlayerRoleData7", Bytes()));
    EXPECT_EQ(hero->roleLevel, 2);
    EXPECT_THAT(hero->myStrengthenIdList, testing::ElementsAre(10000, 10002));
}

}  // namespace
