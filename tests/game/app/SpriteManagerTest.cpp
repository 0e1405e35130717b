/*
 * Checks how sprites are found by "atlas/name", how long they stay loaded and how parts put them
 * on widgets. The fixture writes a small atlas, a scene, a picture and two prefabs into a test
 * folder and adds it to the shared asset package, which is emptied again after the test.
 */
#include "game/app/SpriteManager.h"

#include <gtest/gtest.h>

#include "engine/assets/AssetPackage.h"
#include "engine/view/Sheet.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/app/AutoSprites.h"
#include "tests/TestFolder.h"

using namespace vobrk;

namespace {

class SpriteManagerTest : public testing::Test {
protected:
    void SetUp() override {
        folder.Write("Icons.spriteatlas", R"({"sprites": [
            {"name": "gold", "size": [8, 8], "pivot": [0.5, 0.5], "pixelsPerUnit": 1},
            {"name": "gem", "size": [8, 8], "pivot": [0.5, 0.5], "pixelsPerUnit": 1}]})");
        folder.Write("Lobby.scene", "{}");
        Picture(3, 2, {255, 0, 0, 255}).WritePng(folder.path / "poster.png");
        folder.Write("Parts.prefab", R"({"parts": ["Image",
            ["AutoChangeImageSprite", {"sprites": ["Icons/gold", "Icons/gem"], "timeEachSprite": 0.5}]]})");
        folder.Write("Poster.prefab",
                     R"({"parts": ["Image", ["AutoLoadBigPicture", {"loadPath": "^^poster.png"}]]})");
        AssetPackage::Default().AddFolder(folder.path);
        World::SetHasView(true);
    }
    void TearDown() override {
        World::Quit();
        AssetPackage::Default().Clear();
    }
    TestFolder folder;
};

TEST_F(SpriteManagerTest, FindsSpritesAndNamesWhatIsMissing) {
    auto gold = SpriteManager::LoadSpriteForce("Icons/gold");
    EXPECT_EQ(gold->name, "gold");
    // A second request returns the same object, not an equal copy.
    EXPECT_EQ(SpriteManager::LoadSpriteForce("Icons/gold"), gold);
    for (auto [missing, name] : {std::pair{"Icons/none", "none"}, {"None/gold", "gold"}, {"gold", "gold"}}) {
        auto box = SpriteManager::LoadSpriteForce(missing);
        EXPECT_EQ(box->name, name) << missing;
        EXPECT_EQ(box->sheet, nullptr) << missing;
    }
    EXPECT_EQ(SpriteManager::LoadSpriteForce("")->sheet->Pixels().At(0, 0), (Pixel{255, 255, 255, 255}));
    EXPECT_EQ(SpriteManager::LoadSpriteForce("Icons/gold_clone"), nullptr);
}

TEST_F(SpriteManagerTest, OnlyKeptAtlasesOutliveTheScene) {
    folder.Write(
        "Atlases.prefab",
        R"({"parts": [["AutoLoadAtlas", {"atlasPath": ["^^Icons.spriteatlas"], "keepCache": [1]}]]})");
    AssetPackage::Default().AddFolder(folder.path);
    for (bool keeps : {false, true}) {
        // The first round runs without the prefab, so the atlas must go with the scene. The second
        // asks for it to be kept.
        if (keeps) World::Instantiate("^^Atlases.prefab");
        // A weak pointer doesn't keep the sprite alive itself, so after the scene change it tells
        // whether something else still does.
        std::weak_ptr gem = SpriteManager::LoadSpriteForce("Icons/gem");
        SceneLoader::Load("Lobby");
        World::Frame(0.1);
        EXPECT_EQ(!gem.expired(), keeps);
    }
}

TEST_F(SpriteManagerTest, PartsShowSpritesInTurnAndWholePictures) {
    // Each sprite shows for 0.5 s. After 0.4 s it is still gold, after 0.8 s gem, and after 1.4 s
    // the list has started again with gold.
    SceneObject* book = World::Instantiate("^^Parts.prefab");
    auto shown = [&] { return book->GetComponent<Widget>()->sprite->name; };
    EXPECT_EQ(shown(), "gold");
    World::Frame(0.4);
    EXPECT_EQ(shown(), "gold");
    World::Frame(0.4);
    EXPECT_EQ(shown(), "gem");
    World::Frame(0.6);
    EXPECT_EQ(shown(), "gold");

    SceneObject* poster = World::Instantiate("^^Poster.prefab");
    // The size is that of the 3 by 2 picture written in SetUp.
    EXPECT_EQ(poster->GetComponent<Widget>()->sprite->size, (Vector2{3, 2}));
    poster->SetActive(false);
    // Hiding the object must also let go of its big picture.
    EXPECT_EQ(poster->GetComponent<Widget>()->sprite, nullptr);
}

}  // namespace
