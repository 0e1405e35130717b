/*
 * Plays the demo scenes without a window, on a screen held in memory and with silent sound, in
 * steps of a thirtieth of a second. One test waits for the demo to reach its next scene by itself,
 * the other steers the hero by key. Any error logged between construction and teardown fails the
 * test.
 */
#include <gmock/gmock.h>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Log.h"
#include "engine/view/Input.h"
#include "engine/view/SoundPlayer.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"

namespace vobrk {
namespace {

// Without our atlases: boxes with names stand in for all pictures.
class Demo : public testing::Test {
protected:
    Demo() {
        // Installed first so that errors from loading the scene are collected too.
        hook = Log::AddHook([this](Log::Level level, const std::string& line) {
            if (level == Log::Level::Error) errors += line + "\n";
        });
        SoundPlayer::StaySilent();
        // A relative path, so the test has to run from a directory that contains content.
        AssetPackage::Default().AddFolder("content");
        Stage::Open(Screen::InMemory(160, 90));
        SceneLoader::Load("Demo");
        Play(0.1);
    }
    ~Demo() override {
        // The world quits while the hook is still in place, so errors during shutdown count as
        // well.
        World::Quit();
        AssetPackage::Default().Clear();
        Log::RemoveHook(hook);
        EXPECT_EQ(errors, "");
    }
    static void Play(double seconds) {
        for (double played = 0; played < seconds; played += 1.0 / 30) World::Frame(1.0 / 30);
    }
    std::string errors;
    int hook;
};

TEST_F(Demo, PlaysItselfFromSceneToScene) {
    EXPECT_THAT(Stage::Describe(), testing::HasSubstr("Hero/Name at -6.00, -0.40: \"猎人\""));
    EXPECT_LT(Stage::DrawCalls(), 60);
    double waited = 0;
    // Up to 60 seconds of game time, one second at a time, so a demo that gets stuck fails the
    // test instead of hanging it.
    for (; SceneLoader::Current() != "DemoCellar" && waited < 60; waited++) Play(1);
    EXPECT_LT(waited, 60);
    EXPECT_FALSE(World::Find("Goblin"));
}

TEST_F(Demo, TheHeroGoesWhereKeysSendHim) {
    SceneObject* hero = World::Find("Hero");
    Input::OnKey('w', true);
    Play(0.5);
    EXPECT_NEAR(hero->Position().y, 0.5, 0.3);
    EXPECT_EQ(hero->Position().x, -6);
    // The key was never released, so he keeps walking until something stops him.
    Play(5);
    EXPECT_LT(hero->Position().y, 6) << "walls stop him";
}

}  // namespace
}  // namespace vobrk
