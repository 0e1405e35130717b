#include "game/battle/players/CustomLockvaneManager.h"

#include <gmock/gmock.h>

#include "engine/assets/AssetPackage.h"
#include "engine/world/SerializeData.h"
#include "engine/world/Template.h"
#include "game/battle/players/SingleCustomLockvaneManager.h"
#include "game/config/AssetLoadConfig.h"
#include "game/config/ConfigManager.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Difficulty.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Talents.h"
#include "game/core/ReplayRecord.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/lockstep/Neighbours.h"
#include "game/online/LinkedPeer.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/records/MyPetData.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/game/config/TableRows.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

struct SceneTest : testing::Test {
    SceneTest() {
        AssetPackage::Default().AddMade("^^Bowman.prefab", [] {
            return std::make_shared<Template>("Bowman", R"({"parts": ["LvTransform2D"]})");
        });
        AssetPackage::Default().AddFolder("content/tables");
        AssetLoadConfig tables(UnloadChoice::UnloadImmediately);
        ConfigManager::Init(tables, true);
        run = RoomCustomDataManager::Instance();
    }
    ~SceneTest() override {
        World::Quit();
        EXPECT_FALSE(neighbours->room);
        AssetPackage::Default().Clear();
        ReplayRecord::ClearRecordFlag();
        MyLockvaneManager::IsNewServer = false;
        QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>();
    }
    void Join(int number) {
        auto role = std::make_shared<MyRoleData>();
        role->role = "Bowman";
        run->playerRoleDataDic[number] = role;
    }
    void StartScene() {
        SceneObject* scene = World::Create("Scene");
        scene->AddComponent<MyLockvaneManager>();
        scene->AddComponent<CustomLockvaneManager>();
    }
    static void PlayTo(int ticks) {
        for (int frame = 0; frame < 1000 && LockvaneManager::Ticks() < ticks; frame++) World::Frame(0.01);
    }

    RoomCustomDataManager* run;
};

TEST_F(SceneTest, APlayerAloneInARoomPlaysWithoutTheService) {
    NetworkingPeer& peer = *QuillonNetwork::networkingPeer;
    peer.State = ClientState::Joined;
    peer.currentRoom = std::make_unique<Room>();
    peer.LocalPlayer->SetID(7);
    peer.mActors[7] = peer.LocalPlayer;

    StartScene();
    EXPECT_TRUE(CustomLockvaneManager::GetInstance<SingleCustomLockvaneManager>());
    EXPECT_TRUE(CustomLockvaneManager::IsInRoomPlay());
    PlayTo(20);
    EXPECT_EQ(LockvaneManager::Ticks(), 0);  // it isn't known yet who plays

    Join(1);
    PlayTo(20);
    EXPECT_GE(LockvaneManager::Ticks(), 20);
    EXPECT_TRUE(World::Find("Player_1"));
    EXPECT_EQ(CustomLockvaneManager::GetIndex(), 1);
    EXPECT_EQ(CustomLockvaneManager::GetIndex(), 2);
}

TEST_F(SceneTest, ARunThatIsHarderGetsDarkFactors) {
    LoadRows<CardConfig>({{{"ID", "Gift"}}, {{"ID", "Curse"}}, {{"ID", "Extra"}}});
    LoadRows<FactorConfig>({{{"ID", "1"}, {"Type", "0"}, {"PlayerCard", "Gift"}},
                            {{"ID", "10"}, {"Type", "1"}, {"EnemyCard", "Curse"}, {"UsingDifficulty", "1"}},
                            {{"ID", "11"}, {"Type", "1"}, {"EnemyCard", "Curse"}, {"UsingDifficulty", "1"}},
                            {{"ID", "12"}, {"Type", "1"}, {"EnemyCard", "Curse"}, {"UsingDifficulty", "2"}},
                            {{"ID", "20"}, {"Type", "1"}, {"EnemyStaticCard", "Extra"}}});
    ReplayRecord::replayMode = ReplayMode::SINGLE_PLAYER;
    Join(1);
    run->difficulty = 1;
    run->lightFactor = {1, 1};
    auto* data = World::Create("SceneSerializeData")->AddComponent<SceneSerializeData>();
    data->SetValue("AddFactor", "20");

    StartScene();
    PlayTo(1);
    auto* scene = CustomLockvaneManager::instance();
    EXPECT_THAT(run->darkFactor, testing::UnorderedElementsAre(10, 11));
    EXPECT_THAT(scene->GetPlayerFactorCardList(), SizeIs(2));
    EXPECT_THAT(scene->GetEnemyFactorCardList(), SizeIs(2));
    EXPECT_THAT(scene->GetEnemyStaticFactorCardList(), SizeIs(1));

    data->SetValue("HaveFactor", "NoDark");
    scene->InitFactor();
    EXPECT_THAT(scene->GetPlayerFactorCardList(), SizeIs(4));
    EXPECT_THAT(scene->GetEnemyFactorCardList(), SizeIs(2));
    data->SetValue("HaveFactor", "NoAll");
    scene->InitFactor();
    EXPECT_THAT(scene->GetPlayerFactorCardList(), SizeIs(4));
}

TEST_F(SceneTest, TalentsAreThoseOfTheCharacterThatIsPlayed) {
    LoadRows<PropertyConfig>({{{"ID", "Bowman2"}, {"Attack", "10"}}, {{"ID", "Bear2"}, {"Attack", "50"}}});
    LoadRows<PropertyAdditionConfig>({{{"ID", "Strong"}, {"AttackAdd", "5"}}});
    LoadRows<PropertyStrengthenConfig>({{{"ID", "1"}, {"PropertyAdditionConfig", "Strong"}}});
    auto role = std::make_shared<MyRoleData>();
    role->role = "Bowman";
    role->roleLevel = 2;
    role->myStrengthenIdList = {1};
    run->playerRoleDataDic[1] = role;
    LoadRows<PetAdditionConfig>({{{"ID", "Fox7"}, {"PropertyAddition", "Strong"}}});
    MyPetData fox;
    fox.petid = "Fox";
    fox.petlevel = 7;
    run->playerMyPetDic[1] = std::make_shared<MyPetData>(fox);
    auto* scene = World::Create("Scene")->AddComponent<CustomLockvaneManager>();

    CustomLockvaneManager::Additions additions;
    const PropertyConfigRow* own = scene->GetPlayerProerptyConfig(1);
    EXPECT_EQ(own->Attack, 10);
    EXPECT_EQ(scene->GetTalent(own, 1, additions)->Attack, 15);
    EXPECT_THAT(additions, SizeIs(1));
    EXPECT_EQ(scene->GetPet(own, false, 1, additions)->Attack, 15);  // only the pet's own additions count
    EXPECT_THAT(additions, SizeIs(2));                               // the talents' skills stay
    EXPECT_EQ(scene->GetTalent(PropertyConfig::Instance->Get("Bear2"), 1, additions)->Attack, 50);
    EXPECT_THAT(additions, IsEmpty());
    EXPECT_EQ(scene->GetPlayerProerptyConfig(2), nullptr);
}

TEST_F(SceneTest, DevelopersRoomsChangeTheDecks) {
    LoadRows<CardConfig>({{{"ID", "A"}}, {{"ID", "B"}}, {{"ID", "C"}}});
    LoadRows<BaseSettingConfig>({{{"ID", "EditorNewCardPackageBaseCard"}, {"Value2", "C;A"}}});
    auto* scene = World::Create("Scene")->AddComponent<CustomLockvaneManager>();
    EXPECT_THAT(scene->GetNewCardPackage(1), IsEmpty());
    run->editorCustomSettingDic[EditorCustomSetting::NewCardPackge] = {1};
    EXPECT_THAT(scene->GetNewCardPackage(1), ElementsAre(2, 0));
    run->playerNewCardPackageDic[1] = {1};
    EXPECT_THAT(scene->GetNewCardPackage(1), ElementsAre(1));
    run->editorCustomSettingDic[EditorCustomSetting::NewCardPackge] = {0};
    EXPECT_THAT(scene->GetNewCardPackage(1), IsEmpty());
}

}  // namespace
