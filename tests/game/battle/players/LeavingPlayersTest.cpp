#include "game/battle/damage/Health.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/config/tables/Settings.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

struct LeavingPlayersTest : BattleTest {
    LeavingPlayersTest() {
        LoadRows<PropertyConfig>({{{"ID", "Hero"}, {"Strength", "50"}}});
        LoadRows<BaseSettingConfig>({});
        RoomCustomDataManager::Instance()->Init();
        AddEntity("Hero", "\"CharacterHealth\",");
    }
};

TEST_F(LeavingPlayersTest, APlayersThingsComeAlongToTheNextScene) {
    World::Create("Scene")->AddComponent<CustomLockvaneManager>();
    PropertyHolder* hero = nullptr;
    InTick([&] {
        SceneObject* made = GameResourceManager::LoadSyncAndSyncInstantiate("^^Hero.prefab", {}, 0);
        hero = made->GetComponent<PropertyHolder>();
        hero->customIndex = 1;
    });
    Play(1);
    ASSERT_EQ(hero->index, 1);
    hero->health->SetCurHP(20);

    RoomCustomDataManager* run = RoomCustomDataManager::Instance();
    run->playerDataDic[1][SerializeKey::EquipmentManagerWeapon] = "Bow^";
    run->ChangeSceneInGame(run->syncedDataSceneName, "Next");
    EXPECT_EQ(run->playerDataDic[1][SerializeKey::CharacterHealthCurHp], "20");
    EXPECT_EQ(run->playerDataDic[1][SerializeKey::EquipmentManagerWeapon], "Bow^");
}

}  // namespace
