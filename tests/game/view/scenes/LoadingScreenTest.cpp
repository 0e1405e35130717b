#include "game/view/scenes/LoadingSlider.h"

#include <gtest/gtest.h>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Ui.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/core/SceneName.h"
#include "tests/TestFolder.h"

namespace vobrk {
namespace {

struct LoadingScreenTest : testing::Test {
    LoadingScreenTest() {
        Stage::Open(Screen::InMemory(160, 90));
        Ui::Open();
        folder.Write("LoadingSlider.prefab",
                     R"({"parts": [["Image", {"fill": 0, "color": [9, 9, 9]}], "LoadingSlider"],
            "kids": [{"n": "mapImage", "off": true, "parts": ["Image"]}, {"n": "stateText", "parts": ["Label"]},
                     {"n": "tipsTextBG", "parts": ["Box"]}, {"n": "tipsText", "parts": ["Label", "AutoSetTextSize"]}]})");
        for (int scene = 1; scene <= 4; scene++) {
            folder.Write(
                Text("{0}.scene", scene),
                Text(R"({{"kids": [{{"parts": [["Camera", {{"background": "#{0}00000"}}]]}}]}})", scene));
        }
        AssetPackage::Default().AddFolder(folder.path);
        SceneName::AfterSceneUnloaded("");
        LoadingScreen::Init();
        SceneLoader::On().afterUnload.Add(Listener<std::string>([this](const std::string& name) {
            SceneName::AfterSceneUnloaded(name);
            Clock::Advance(takes);
        }));
        World::OnFrame(FramePhase::Draw, [this] {
            const Pixel middle = Stage::TheScreen().Capture().At(80, 45);
            const char what = middle.b > 0 ? 'L' : static_cast<char>('0' + middle.r / 16);
            if (seen.empty() || seen.back() != what) seen += what;
        });
    }
    ~LoadingScreenTest() override {
        World::Quit();
        Stage::Close();
        AssetPackage::Default().Clear();
    }
    void Enter(const std::string& scene, double seconds) {
        takes = seconds;
        SceneLoader::Load(scene);
        for (int i = 0; i < 20; i++) World::Frame(1.0 / 60);
    }

    const Clock::Lead clock;
    TestFolder folder;
    double takes = 0;
    std::string seen;
};

TEST_F(LoadingScreenTest, AppearsAtFirstAndWhenLoadingTakesLong) {
    Enter("1", 0);
    Enter("2", 0);
    Enter("3", 0.15);
    Enter("4", 0);
    EXPECT_EQ(seen, "L123L4");
}

TEST_F(LoadingScreenTest, LiesBelowMessagesOfTheOldScene) {
    SceneLoader::Load("1");
    SceneObject* message = World::Create("message", Canvas::Master().Owner());
    World::Frame(1.0 / 60);
    const SceneObject* picture = World::Find("LoadingSlider(Clone)");
    ASSERT_TRUE(picture);
    EXPECT_LT(picture->SiblingIndex(), message->SiblingIndex());
}

}  // namespace
}  // namespace vobrk
