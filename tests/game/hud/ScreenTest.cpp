#include "engine/world/World.h"
#include "game/core/EventName.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

class ScreenTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        files.Write("hud/Frost.prefab", R"({"parts": [["Image", {"fill": 0, "color": [200, 230, 255, 90]}],
                                                      ["ScreenEffectUI", {"canBeSwitchedOff": true}]]})");
        AssetPackage::Default().AddFolder(files.path);
        effects = World::Instantiate("^^ScreenEffects.prefab", Canvas::Master().Owner());
    }
    // Whether it is seen after a while.
    bool IsSeen() {
        hand.Wait(0.5);
        return effects->Child(0)->GetComponent<Widget>()->alpha == 1;
    }
    static void Use(bool isShown) {
        EventDispatcher::Instance().Dispatcher(EventName::GameEvent::OnUseScreenSkill,
                                               std::string("^^Frost.prefab"), isShown);
    }
    SceneObject* effects = nullptr;
    TestFolder files;
};

TEST_F(ScreenTest, EffectsComeAndGoAndCanBeSwitchedOffMeanwhile) {
    Use(true);
    EXPECT_TRUE(IsSeen());
    user->HideDevazaScreenEffect = 1;
    EXPECT_FALSE(IsSeen());
    user->HideDevazaScreenEffect = 0;
    EXPECT_TRUE(IsSeen());
    Use(false);
    EXPECT_FALSE(IsSeen());
    user->HideDevazaScreenEffect = 1;
    user->HideDevazaScreenEffect = 0;
    EXPECT_FALSE(IsSeen());
}

TEST_F(ScreenTest, EffectsDontLieOverTheRunsResults) {
    Use(true);
    EXPECT_TRUE(IsSeen());
    EventDispatcher::Instance().Dispatcher(EventName::GameEvent::OnFinish, true);
    EXPECT_FALSE(IsSeen());
}

}  // namespace
