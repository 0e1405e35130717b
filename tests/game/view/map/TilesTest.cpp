#include <gtest/gtest.h>

#include "engine/assets/AssetPackage.h"
#include "engine/base/LocalRandom.h"
#include "engine/base/Text.h"
#include "engine/view/parts/Stage.h"
#include "engine/view/parts/Tilemap.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "game/config/tables/Scenes.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/core/SceneName.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/view/scenes/LoadingSlider.h"
#include "tests/TestFolder.h"
#include "tests/game/config/TableRows.h"

namespace vobrk {
namespace {

// There are no pictures in these tests, only their names.
struct TilesTest : testing::Test {
    TilesTest() {
        Stage::Open(Screen::InMemory(160, 90));
        folder.Write("Grass.tile", R"({"kind": "RuleTile1", "sprite": "T/middle", "rules": [
            {"neighbors": ".N......", "sprites": ["T/edge"], "turn": 1},
            {"neighbors": "........", "farther": "T...........", "sprites": ["T/deep"]}]})");
        folder.Write("Flower.tile", R"({"kind": "RandomTile", "sprites": ["T/a", "T/b", "T/c"],
            "probabilities": [30, 30, 40]})");
        std::string sixteen;
        for (int code = 0; code < 16; code++) sixteen += Text("{1}\"T/{0}\"", code, code ? "," : "");
        folder.Write("Road.tile", Text(R"({{"kind": "SixteenGridTile", "spriteArray": [{0}]}})", sixteen));
        AssetPackage::Default().AddFolder(folder.path);
    }
    ~TilesTest() override {
        World::Quit();
        Stage::Close();
        AssetPackage::Default().Clear();
    }

    static Tilemap* Map(const std::string& rows, const std::string& others = "") {
        SceneObject* object = World::Instantiate(std::make_shared<Template>(
            "Map", Text(R"({{"view": [{1}["Tilemap", {{"tiles": {{"g": "^^Grass.tile", "f": "^^Flower.tile",
                "r": "^^Road.tile"}}, "rows": [{0}]}}]]}})",
                        rows, others)));
        return object->GetComponent<Tilemap>();
    }

    TestFolder folder;
};

TEST_F(TilesTest, TheFirstRuleThatFitsSaysWhatACellShows) {
    Tilemap* map = Map(R"("ggg", "ggg", "ggg", "ggg")");
    EXPECT_EQ(map->GetSprite({1, 3})->name, "edge");  // nothing above it
    EXPECT_EQ(map->GetSprite({0, 1})->name, "edge");  // nothing on its left: turned
    EXPECT_EQ(map->GetSprite({1, 1})->name, "deep");
    EXPECT_EQ(map->GetSprite({1, 2})->name, "middle");

    map->SetTile({1, 2}, nullptr);
    EXPECT_EQ(map->GetSprite({1, 1})->name, "edge");  // its neighbours are updated
}

TEST_F(TilesTest, HarderRunsLookDifferent) {
    LoadRows<TileChangeBaseConfig>(
        {{{"ID", "Grass"}, {"ChangeTilePath", "^^Road.tile"}, {"ChangeTilePath2", "^^Flower.tile"}},
         {{"ID", "Flower"}, {"ChangeTilePath", "^^Flower.tile"}, {"ChangeTilePath2", "^^Gone.tile"}}});
    int told = 0;
    const Delegate listener = Listener<int>([&](int difficulty) { told = difficulty; });
    EventDispatcher::Instance().AddListener(EventName::RoomDataEvent::OnSpriteChange, listener);
    auto look = [](int difficulty) {
        RoomCustomDataManager::Instance()->difficulty = difficulty;
        Tilemap* map = Map(R"("ggf")");
        LoadingScreen::ChangeTile();
        std::string names;
        for (int x = 0; x < 3; x++) names += map->GetTile({x, 0})->name + " ";
        World::DestroyNow(map->Owner());
        return names;
    };
    EXPECT_EQ(look(1), "Grass Grass Flower ");
    EXPECT_EQ(told, 0);
    EXPECT_EQ(look(2), "Road Road Flower ");
    EXPECT_EQ(look(3), "Flower Flower Flower ");
    EXPECT_EQ(told, 3);
    EXPECT_EQ(look(4), "Road Road Flower ");
    SceneName::AfterSceneUnloaded("RoomFactor");
    EXPECT_EQ(look(2), "Grass Grass Flower ");
    SceneName::AfterSceneUnloaded("");
    EventDispatcher::Instance().RemoveListener(EventName::RoomDataEvent::OnSpriteChange, listener);
}

TEST_F(TilesTest, RoadsFollowThePaintedCellsAndHiddenOnesShowNothing) {
    Tilemap* map =
        Map(R"("rrr", "rrr", "rrr")", R"(["SixteenGridData", {"cells": [[0, 0], [1, 0], [0, 1], [1, 1]]}],)");
    EXPECT_EQ(map->GetSprite({1, 0})->name, "15");
    EXPECT_EQ(map->GetSprite({0, 1})->name, "4");
    EXPECT_EQ(map->GetSprite({2, 1})->name, "8");
    EXPECT_EQ(map->GetSprite({2, 2})->name, "0");

    map = Map(R"("gg")", R"(["EmptySpriteData", {"cells": [[1, 0]]}],)");
    EXPECT_TRUE(map->GetSprite({0, 0}));
    EXPECT_FALSE(map->GetSprite({1, 0}));
}

TEST_F(TilesTest, ACellAlwaysHasTheSameVariantAndLeavesOtherDrawsAlone) {
    auto names = [] {
        Tilemap* map = Map(R"("ffffffffffffffffffffffffffffff")");
        std::string all;
        for (int x = 0; x < 30; x++) all += map->GetSprite({x, 0})->name.back();
        return all;
    };
    LocalRandom::Seed(1);
    const int undisturbed = LocalRandom::Range(0, 1 << 30);
    LocalRandom::Seed(1);
    const std::string first = names();
    EXPECT_EQ(LocalRandom::Range(0, 1 << 30), undisturbed);
    EXPECT_EQ(names(), first);
    for (char variant : {'a', 'b', 'c'}) EXPECT_NE(first.find(variant), std::string::npos);
}

}  // namespace
}  // namespace vobrk
