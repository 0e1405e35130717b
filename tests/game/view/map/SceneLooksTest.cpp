#include <gtest/gtest.h>

#include "engine/view/parts/Animator.h"
#include "engine/view/parts/Camera.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "game/view/effects/BlinkEffect.h"
#include "game/view/map/DayNight.h"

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

}  // namespace
}  // namespace vobrk
