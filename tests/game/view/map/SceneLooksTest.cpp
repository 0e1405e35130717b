#include <gtest/gtest.h>

#include "engine/assets/AssetPackage.h"
#include "engine/view/Sheet.h"
#include "engine/view/parts/Animator.h"
#include "engine/view/parts/Camera.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "game/view/effects/BlinkEffect.h"
#include "game/view/map/DayNight.h"
#include "tests/TestFolder.h"

namespace vobrk {
namespace {

struct SceneLooksTest : testing::Test {
    SceneLooksTest() { Stage::Open(Screen::InMemory(160, 90)); }
    ~SceneLooksTest() override {
        World::Quit();
        Stage::Close();
    }
    static SceneObject* Make(const std::string& text) {
        return World::Instantiate(std::make_shared<Template>("Made", text));
    }
    static void Wait(double seconds) {
        for (double time = 0; time < seconds; time += 0.01) World::Frame(0.01);
    }
};

TEST_F(SceneLooksTest, NightSwitchesWhatBelongsToIt) {
    SceneObject* lamps = Make(R"({"kids": [{"n": "Sun", "view": ["DayActiveController"]},
                                           {"n": "Lantern", "off": true, "view": ["NightActiveController"]}]})");
    DayNightManager::SetDayNight();
    EXPECT_FALSE(lamps->Find("Sun")->IsActive());
    EXPECT_TRUE(lamps->Find("Lantern")->IsActive());
    DayNightManager::ForceSetDay();
    EXPECT_TRUE(lamps->Find("Sun")->IsActive());
    EXPECT_FALSE(lamps->Find("Lantern")->IsActive());
}

TEST_F(SceneLooksTest, AnEyelidClosesWaitsAndOpens) {
    Make(R"({"parts": [["Camera", {"background": "#FFFFFF"}]]})");
    auto* blink = BlinkEffect::Instance();
    std::string heard;
    blink->Blink(
        0.2f, 0.3f, 0.5f, [&] { heard += "open"; }, [&] { heard += "closed "; });
    Wait(0.1);
    EXPECT_NEAR(blink->Closed(), 0.5f, 0.1f);
    Wait(0.3);
    EXPECT_EQ(heard, "closed ");
    EXPECT_EQ(blink->Closed(), 1);
    const Picture dark = Stage::TheScreen().Capture();
    EXPECT_EQ(dark.At(80, 45).r, 0);
    Wait(0.8);
    EXPECT_EQ(heard, "closed open");
    EXPECT_EQ(blink->Closed(), 0);
    EXPECT_EQ(Stage::TheScreen().Capture().At(80, 45).r, 255);

    blink->FadeIn(0.1f, nullptr);
    Wait(3);
    EXPECT_EQ(blink->Closed(), 1);  // until somebody opens it
    blink->FadeOut(0.1f, [&] { heard += " again"; });
    Wait(0.3);
    EXPECT_EQ(heard, "closed open again");
}

TEST_F(SceneLooksTest, TheGroundLooksTheSameInOnePicture) {
    TestFolder folder;
    folder.Write("SortingLayers.txt", "Ground\nDefault\n");
    AssetPackage::Default().AddFolder(folder.path);
    auto add = [](Vector2 place, Vector2 size, Pixel color, int order) {
        auto sprite = std::make_shared<Sprite>();
        sprite->sheet = std::make_shared<Sheet>(Picture(24, 24, color));
        sprite->size = {24, 24};
        sprite->onSheet = {0, 0, 24, 24};
        sprite->pixelsPerUnit = 24;
        SceneObject* object = World::Create("Piece");
        object->SetPosition(place);
        auto* renderer = object->AddComponent<SpriteRenderer>();
        renderer->sprite = sprite;
        renderer->drawMode = SpriteMode::Tiled;
        renderer->size = size;
        renderer->sortingLayer = SortingLayers::Find("Ground");
        renderer->sortingOrder = order;
        return renderer;
    };
    SceneObject* borders = World::Create("Borders");
    borders->SetPosition({1, 0});
    borders->localScale = {12, 6};
    const auto* wide = add({0, 0}, {60, 40}, {40, 90, 30, 255}, -1);
    const auto* wall = add({1, 0.5f}, {2, 1}, {120, 110, 100, 255}, 3);
    const auto* shade = add({1, 0}, {3, 1}, {20, 20, 30, 255}, 4);
    SceneObject* eye = Make(R"({"parts": [["Camera", {"size": 1.875}]]})");
    eye->GetComponent<Camera>()->borders = borders;
    World::Frame(0.01);
    const Picture before = Stage::TheScreen().Capture();

    Make(R"({"parts": [["Camera", {"size": 1.875}], "StillGround"]})")->GetComponent<Camera>()->borders =
        borders;
    World::Frame(0.01);
    World::Frame(0.01);
    EXPECT_EQ(Stage::TheScreen().Capture().Pixels(), before.Pixels());
    EXPECT_FALSE(wall->IsEnabled() || shade->IsEnabled());
    EXPECT_TRUE(wide->IsEnabled());  // a wider screen shows more of it than the painted picture has
    AssetPackage::Default().Clear();
}

}  // namespace
}  // namespace vobrk
