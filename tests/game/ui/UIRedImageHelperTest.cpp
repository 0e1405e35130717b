#include "game/ui/marks/UIRedImageHelper.h"

#include <gtest/gtest.h>

#include "engine/world/World.h"
#include "game/core/EventDispatcher.h"

using namespace vobrk;

namespace {

struct UIRedImageHelperTest : testing::Test {
    ~UIRedImageHelperTest() override { World::Quit(); }

    static UIRedImageHelper& Mark(UIRedImageHelper* above = nullptr) {
        auto* helper = World::Create("Button")->AddComponent<UIRedImageHelper>();
        helper->redImageObj = World::Create("Badge", helper->Owner());
        if (above) helper->SetParentHelper(*above);
        return *helper;
    }
    static bool IsShown(const UIRedImageHelper& helper) { return helper.redImageObj->IsActiveSelf(); }
    static void Raise() { EventDispatcher::Instance().Dispatcher("TestTreasure"); }
    static void Wait() {
        for (int i = 0; i < 30; i++) World::Frame(0.02);
    }
};

TEST_F(UIRedImageHelperTest, ChecksAgainAtItsEventsWhileItIsShown) {
    bool waits = true;
    UIRedImageHelper& mark = Mark();
    mark.Init("TestTreasure", [&] { return waits; });
    EXPECT_FALSE(IsShown(mark));
    Wait();
    EXPECT_TRUE(IsShown(mark));

    mark.Owner()->SetActive(false);
    waits = false;
    Raise();
    EXPECT_TRUE(IsShown(mark));
    mark.Owner()->SetActive(true);
    EXPECT_FALSE(IsShown(mark));

    waits = true;
    Raise();
    EXPECT_TRUE(IsShown(mark));
    mark.Clean();
    Raise();
    EXPECT_FALSE(IsShown(mark));
}

TEST_F(UIRedImageHelperTest, ParentsAreMarkedWhileAChildIs) {
    bool first = true, second = true;
    UIRedImageHelper &top = Mark(), &page = Mark(&top), &a = Mark(&page), &b = Mark(&page);
    a.Init("TestTreasure", [&] { return first; });
    b.Init("TestTreasure", [&] { return second; });
    Wait();
    EXPECT_TRUE(IsShown(page) && IsShown(top));
    first = false;
    Raise();
    EXPECT_TRUE(IsShown(page) && IsShown(top));
    World::DestroyNow(b.Owner());  // while its mark is on
    EXPECT_FALSE(IsShown(page) || IsShown(top));

    top.SetParentHelper(page);  // a circle
    first = true;
    Raise();
    EXPECT_TRUE(IsShown(page) && IsShown(top));
}

}  // namespace
