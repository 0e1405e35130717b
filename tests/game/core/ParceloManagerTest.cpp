/*
 * Checks how long the asset manager keeps what it has loaded, and how it reports unknown addresses
 * and wrong types. The fixture writes small files into a temporary folder and registers it with
 * the default package. Lifetimes are observed through weak pointers while frames and a scene
 * change pass.
 */
#include "game/core/ParceloManager.h"

#include <gtest/gtest.h>

#include "engine/assets/AssetPackage.h"
#include "engine/world/SceneLoader.h"
#include "tests/TestFolder.h"

using namespace vobrk;

namespace {

class ParceloManagerTest : public testing::Test {
protected:
    void SetUp() override {
        for (const char* name : {"Lobby.scene", "Box.prefab"}) folder.Write(name, "{}");
        for (const char* name : {"now.txt", "scene.txt", "never.txt"}) folder.Write(name, name);
        AssetPackage::Default().AddFolder(folder.path);
    }
    void TearDown() override {
        World::Quit();
        AssetPackage::Default().Clear();
    }
    TestFolder folder;
};

TEST_F(ParceloManagerTest, KeepsAnAssetAsLongAsItsFirstLoadChose) {
    auto load = [](const char* address, UnloadChoice choice) {
        // Returns a weak pointer so the test itself does not keep the asset alive.
        return std::weak_ptr(ParceloManager::Instance()->LoadSync<TextAsset>(address, choice));
    };
    auto now = load("^^now.txt", UnloadChoice::UnloadImmediately);
    auto scene = load("^^scene.txt", UnloadChoice::UnloadWhenSceneChange);
    auto never = load("^^never.txt", UnloadChoice::NeverUnLoad);
    // The same object comes back and the new choice is ignored: the asset still goes after the
    // delay, as its first load asked.
    EXPECT_EQ(load("^^now.txt", UnloadChoice::NeverUnLoad).lock(), now.lock());
    // Immediate unloading has a short grace period: the asset is still there after 0.4 seconds and
    // gone after 0.6.
    World::Frame(0.4);
    EXPECT_FALSE(now.expired());
    World::Frame(0.2);
    EXPECT_TRUE(now.expired());
    EXPECT_EQ(load("^^now.txt", UnloadChoice::UnloadImmediately).lock()->text, "now.txt");

    EXPECT_FALSE(scene.expired());
    SceneLoader::Load("Lobby");
    // Already gone when Load returns, with no frame in between.
    EXPECT_TRUE(scene.expired());
    World::Frame(1);
    EXPECT_FALSE(never.expired());
}

TEST_F(ParceloManagerTest, TellsUnknownAddressesAndWrongTypes) {
    auto* parcelo = ParceloManager::Instance();
    // An unknown address gives null from the Try variant and an exception from the plain one. A
    // known address of another type gives null even from the plain one, so callers have to check
    // for it.
    EXPECT_EQ(parcelo->TryLoadSync<TextAsset>("^^none.txt", UnloadChoice::NeverUnLoad), nullptr);
    EXPECT_THROW(parcelo->LoadSync<TextAsset>("^^none.txt", UnloadChoice::NeverUnLoad), std::runtime_error);
    EXPECT_EQ(parcelo->LoadSync<TextAsset>("^^Box.prefab", UnloadChoice::NeverUnLoad), nullptr);
    EXPECT_THROW(parcelo->LoadAndInstantiateSync("^^now.txt", UnloadChoice::NeverUnLoad),
                 std::invalid_argument);
    SceneObject* parent = World::Create("parent");
    SceneObject* box = parcelo->LoadAndInstantiateSync("^^Box.prefab", UnloadChoice::NeverUnLoad, parent);
    // The copy gets "(Clone)" after its name and hangs below the given parent.
    EXPECT_EQ(parent->Find("Box(Clone)"), box);
}

}  // namespace
