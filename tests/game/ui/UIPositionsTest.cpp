#include "game/ui/UIPositions.h"

#include <gtest/gtest.h>

#include "engine/ui/Flow.h"
#include "engine/ui/Hand.h"
#include "engine/view/parts/Camera.h"
#include "engine/world/World.h"
#include "game/ui/FollowCamera.h"
#include "game/ui/UIColors.h"

using namespace vobrk;

namespace {

class UIPositionsTest : public testing::Test {
protected:
    void TearDown() override { World::Quit(); }
    template <class T = Box>
    T* Make(float x, float y, float width, float height, SceneObject* parent = nullptr) {
        T* widget = World::Create("", parent ? parent : Canvas::Master().Owner())->AddComponent<T>();
        widget->SetRect(x, y, width, height);
        return widget;
    }
};

TEST_F(UIPositionsTest, AreConvertedBetweenSceneScreenAndCanvas) {
    Hand hand({2560, 1440});
    auto* outer = Make(100, 100, 400, 400);
    auto* inner = Make(50, 50, 100, 40, outer->Owner());
    outer->Owner()->localScale = {2, 2};
    SceneObject* hero = World::Create("hero");
    hero->localPosition = {3, 1.5f};
    World::Create("camera")->AddComponent<Camera>();
    hand.Wait(0.1);

    EXPECT_EQ(Utils::GetGameObjectScreenPosition(*inner->Owner()), *Ui::CenterOf(*inner));
    EXPECT_EQ(Utils::GetGameObjectScreenPosition(*hero), (Vector2{1280 + 3 * 96, 720 + 144}));
    Rect rect = Utils::GetUIWorldRect(*inner);
    EXPECT_EQ(rect.width, 200);
    inner->Owner()->localScale = {-1, 1};
    EXPECT_EQ(Utils::GetRectTransformTrueSize(*inner), (Vector2{100, 40}));
    inner->Owner()->localScale = {1, 1};
    EXPECT_EQ(Utils::GetRootCanvas(*inner->Owner()), &Canvas::Master());
    EXPECT_EQ(Utils::GetRootCanvas(*hero), nullptr);
    for (Vector2 pivot : {Vector2{0, 0}, Vector2{1, 0.25f}}) {
        inner->pivot = pivot;
        hand.Wait(0.1);
        rect = Utils::GetUIWorldRect(*inner);
        Vector2 size = Utils::GetUISizeToWorldSize(*inner->Owner(), inner->Size());
        Vector2 center{rect.x + rect.width / 2, rect.y + rect.height / 2};
        EXPECT_EQ(Utils::GetUIWorldPos(*inner, size), center);
    }
    inner->pivot = {0.5f, 0.5f};

    // An element can be put over the hero, wherever it is in the tree.
    Utils::SetUIWorldPos(*inner,
                         Utils::GetScreenPosToCanvasWorldPos(Utils::GetGameObjectScreenPosition(*hero)));
    hand.Wait(0.1);
    EXPECT_NEAR(Ui::CenterOf(*inner)->x, 1568, 0.01);
    EXPECT_NEAR(Ui::CenterOf(*inner)->y, 864, 0.01);
}

TEST_F(UIPositionsTest, TheCameraIsPointedAtAPlayer) {
    Utils::SetCamvoFollow(nullptr);  // no camera: nothing happens
    auto* camera = World::Create("camera")->AddComponent<Camera>();
    SceneObject* hero = World::Create("hero");
    Utils::SetCamvoFollow(hero, 12, true);
    Utils::SetCamvoScreen(0.5f, 0.75f);
    EXPECT_EQ(camera->follow, hero);
    EXPECT_TRUE(camera->glidesToNext);
    EXPECT_EQ(camera->ToScreen({1280, 720}) * Vector2(), (Vector2{640, 180}));
    Utils::SetCamvoFollow(hero, 5, false, "StaticCamara");
    EXPECT_FALSE(camera->follow);
    EXPECT_EQ(camera->orthographicSize, 5);
}

TEST_F(UIPositionsTest, ListsGoToAnEntry) {
    Hand hand;
    auto* list = Make<ScrollRect>(0, 0, 200, 200);
    list->Content()->Owner()->AddComponent<Flow>()->gap = {0, 0};
    std::vector<Box*> rows;
    for (int i = 0; i < 20; i++) rows.push_back(Make(0, 0, 200, 50, list->Content()->Owner()));
    hand.Wait(0.1);
    Utils::ScrollToItem(*list, 20, 0.1f);
    Utils::ScrollToItem(*list, 10, 0.1f);
    hand.Wait(0.6);
    Vector2 row = *Ui::CenterOf(*rows[10]);
    EXPECT_TRUE(row.y > 520 && row.y < 720) << row.y;
    for (int place : {19, 0}) {  // the whole entry is visible
        Utils::ScrollToItem(*list, place, 0.1f);
        hand.Wait(0.6);
        EXPECT_NEAR(Ui::CenterOf(*rows[place])->y, place == 0 ? 695 : 545, 1);
    }
}

TEST_F(UIPositionsTest, GreyButtonsRefuseClicksUntilTheyAreNormalAgain) {
    Hand hand;
    int clicks = 0;
    auto* button = Make<Button>(0, 0, 100, 100);
    auto* icon = Make<Image>(0, 0, 50, 50, button->Owner());
    button->AddClick([&] { clicks++; });
    Utils::SetUIGreyBtn(*button);
    EXPECT_TRUE(icon->isGrey);
    EXPECT_FALSE(hand.Press(*button));
    Utils::SetUIGreyBtn(*button, true);
    EXPECT_TRUE(hand.Press(*button));
    Utils::SetUINormalBtn(*button);
    EXPECT_FALSE(icon->isGrey);
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(Utils::Int2Color(0), Color());
    EXPECT_EQ(Utils::Int2Color(0xFF3300), Utils::RGBAInt2Color(255, 51, 0));
}

}  // namespace
