#include "game/ui/UIRevertMask.h"

#include <gmock/gmock.h>

#include <map>

#include "engine/assets/AssetPackage.h"
#include "engine/ui/Hand.h"
#include "engine/view/Picture.h"
#include "engine/view/Screen.h"
#include "engine/view/SpriteBatch.h"
#include "engine/world/World.h"

using namespace vobrk;
using testing::Pair;
using testing::UnorderedElementsAre;

namespace {

struct UIRevertMaskTest : testing::Test {
    UIRevertMaskTest() {
        Widget& ground = *Make<Box>(0, 0, 1280, 720);
        ground.showsPicture = true;
        ground.color = {1, 1, 0};
    }
    ~UIRevertMaskTest() override {
        World::Quit();
        AssetPackage::Default().Clear();
    }
    template <class T>
    T* Make(float x, float y, float width, float height) {
        auto* widget = World::Create("", Canvas::Master().Owner())->AddComponent<T>();
        widget->SetRect(x, y, width, height);
        return widget;
    }
    // The number of pixels of each brightness.
    static std::map<int, int> Seen(Vector2 size) {
        auto screen = Screen::InMemory(static_cast<int>(size.x), static_cast<int>(size.y));
        Ui::Arrange(size);
        SpriteBatch batch;
        batch.SetView(*screen);
        Ui::Draw(batch);
        batch.Draw(*screen);
        const Picture shown = screen->Capture();
        std::map<int, int> seen;
        for (int y = 0; y < shown.Height(); y++) {
            for (int x = 0; x < shown.Width(); x++) seen[shown.At(x, y).r]++;
        }
        return seen;
    }
};

TEST_F(UIRevertMaskTest, EverythingExceptTheHolesIsEvenlyDark) {
    auto* small = Make<Box>(300.3f, 200.7f, 100, 40);
    auto* wide = Make<Box>(900, 400, 180, 40);
    auto* mask = Make<UIRevertMask>(0, 0, 1280, 720);
    mask->color = {0, 0, 0, 0.6f};
    auto holes = [](int pixels, int all) {
        return UnorderedElementsAre(Pair(255, pixels), Pair(102, all - pixels));
    };

    mask->Show({small->Owner(), wide->Owner()});
    EXPECT_THAT(Seen({1280, 720}), holes((136 + 216) * 86, 1280 * 720));
    EXPECT_THAT(Seen({1920, 1080}), holes((204 + 324) * 129, 1920 * 1080));

    wide->SetRect(250.3f, 250.7f, 100, 40);  // it moves, and the holes overlap
    EXPECT_THAT(Seen({1280, 720}), holes(2 * 136 * 86 - 86 * 36, 1280 * 720));
    mask->Show({small->Owner()}, wide);
    EXPECT_THAT(Seen({1280, 720}), holes(100 * 40, 1280 * 720));
    World::DestroyNow(small->Owner());
    EXPECT_THAT(Seen({1280, 720}), UnorderedElementsAre(Pair(102, 1280 * 720)));
}

}  // namespace
