#include "game/level/spawn/MapEditorPrefabInit.h"

#include <gmock/gmock.h>

#include "game/config/tables/Pets.h"
#include "game/config/tables/SceneObjects.h"
#include "game/config/tables/Settings.h"
#include "tests/game/level/LevelTest.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::SizeIs;

namespace {

struct MapEditorPrefabInitTest : LevelTest {
    SceneObject* AddPlaceholder(const std::string& part) {
        AddTemplate("Placeholder", R"({"parts": ["LvFollowTransform2D", )" + part + "]}");
        SceneObject* made = nullptr;
        InTick(
            [&] { made = GameResourceManager::LoadSyncAndSyncInstantiate("^^Placeholder.prefab", {}, 0); });
        return made;
    }
};

TEST_F(MapEditorPrefabInitTest, PetsThatNobodyTakesAlongStandAboutInTheTown) {
    LoadRows<PetConfig>({{{"ID", "Cat"}}, {{"ID", "Dog"}}, {{"ID", "Ghost"}}});
    LoadRows<PrefabInitConfig>({{{"ID", "CatNpcCharacter"}, {"BasePrefabName", "^^Slime.prefab"}},
                                {{"ID", "DogNpcCharacter"}, {"BasePrefabName", "^^Slime.prefab"}}});
    LoadRows<BaseSettingConfig>(
        {{{"ID", "CatNpcCharacter"}, {"Value3", "3;4"}}, {{"ID", "DogNpcCharacter"}, {"Value3", "-5;0"}}});
    std::string worn = "Cat";
    *MapEditorPrefabInit::isPetWorn = [&](const std::string& id) { return id == worn; };
    auto places = [] {
        std::vector<int> found;
        for (PropertyHolder* pet : PropertyManager::Instance()->GetHolders("Slime")) {
            if (!pet->isDead()) found.push_back(pet->lvTransform2D()->position().x.AsInt());
        }
        return found;
    };
    AddPlaceholder(R"(["MapEditorPrefabInit", {"prefabInitId": "LobbyPetInit"}])");
    PlayFor(1);
    EXPECT_THAT(places(), ElementsAre(-5));
    worn = "Dog";
    InTick(&MapEditorPrefabInit::CreateLobbyPet);
    PlayFor(1);
    EXPECT_THAT(places(), ElementsAre(3));
    *MapEditorPrefabInit::isPetWorn = nullptr;
}

// Code that waits for a group also waits for objects that aren't entities.
TEST_F(MapEditorPrefabInitTest, OneOfSeveralGroupsIsMadeAndWaitedFor) {
    AddTemplate("Lever",
                R"({"layer": 24, "parts": ["LvTransform2D", ["BaseTrigger", {"triggerType": 14}]]})");
    SceneObject* placeholder = AddPlaceholder(R"(["SizeRandomMapEditorPrefabInit", {"dataList":
        [[["^^Slime.prefab", [3000, 0]], ["^^Lever.prefab", [5000, 0]]]]}])");
    int ends = 0;
    BaseTrigger* lever = nullptr;
    CheckObjDestroy group([&](const LvVector2&) { ends++; });
    group.onAddCheckDestroyObj = [&](IListenDestroy& made) { lever = dynamic_cast<BaseTrigger*>(&made); };
    group.AddObjects({placeholder});
    PlayFor(1);
    const auto slimes = PropertyManager::Instance()->GetHolders("Slime");
    ASSERT_THAT(slimes, SizeIs(1));
    InTick([&] { slimes[0]->DestroyPropertyImmediately(true, false); });
    PlayFor(1);
    EXPECT_EQ(ends, 0);
    ASSERT_TRUE(lever);
    InTick([&] { lever->Destroy(); });
    PlayFor(1);
    EXPECT_EQ(ends, 1);
}

}  // namespace
