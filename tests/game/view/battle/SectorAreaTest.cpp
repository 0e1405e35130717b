#include "game/view/effects/SectorArea.h"

#include <gmock/gmock.h>

#include "engine/view/Sheet.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

using namespace vobrk;

TEST(SectorAreaTest, FindsObjectsInsideAndIsDrawn) {
    SceneObject* root = World::Instantiate(std::make_shared<Template>("Watch", R"({"kids": [
        {"n": "Eye", "at": [1000, 0], "angle": 900},
        {"n": "Shape", "parts": ["SpriteRenderer", ["SectorAreaView", {"renderer": {"o": "Shape"}}]]},
        {"n": "Ahead", "layer": 10, "at": [1000, 1000], "parts": ["LvTransform2D", "LvCircleCollider2D"]},
        {"n": "Beside", "layer": 10, "at": [1900, 500], "parts": ["LvTransform2D", "LvCircleCollider2D"]},
        {"n": "AtTheEdge", "layer": 10, "at": [1000, 2000], "parts": ["LvTransform2D", "LvCircleCollider2D"]},
        {"n": "Friend", "layer": 8, "at": [1000, 1500], "parts": ["LvTransform2D", "LvCircleCollider2D"]}],
        "parts": [["SectorArea", {"center": {"o": "Eye"}, "direction": {"o": "Eye"}, "angles": 90, "radius": 2,
                                  "view": {"o": "Shape"}}]]})"));
    auto* area = root->GetComponent<SectorArea>();
    EXPECT_THAT(area->CanFindTargets(1 << 10), testing::ElementsAre(root->Find("Ahead")));
    EXPECT_EQ(area->CanFindTarget(1 << 8), root->Find("Friend"));
    EXPECT_FALSE(area->CanFindTarget(1 << 9));

    area->Init();
    const Picture& shown = root->Find("Shape")->GetComponent<SpriteRenderer>()->sprite->sheet->Pixels();
    EXPECT_EQ(shown.Width(), 400);
    EXPECT_EQ(shown.At(300, 200), (Pixel{255, 0, 0, 255}));  // it opens to the right
    EXPECT_EQ(shown.At(200, 300), Pixel());
    EXPECT_EQ(shown.At(399, 399), Pixel());
    World::Quit();
}
