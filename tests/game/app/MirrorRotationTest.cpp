/*
 * Checks that turning an object to the left mirrors the picture below it, so that the picture
 * isn't upside down.
 */
#include "game/app/MirrorRotation.h"

#include <gtest/gtest.h>

#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/World.h"

using namespace vobrk;

TEST(MirrorRotationTest, PicturesOfObjectsThatPointLeftStayUpright) {
    SceneObject* holder = World::Create("holder");
    // The turned parent makes world and local rotation differ; the angles below are world angles.
    holder->localRotation = 30;
    SceneObject* weapon = World::Create("weapon", holder);
    SceneObject* picture = World::Create("picture", weapon);
    picture->AddComponent<SpriteRenderer>();
    picture->SetActive(false);
    // 400 wraps to 40 and needs no mirror. 120 and -135 point left, and the half turn takes the
    // sign of the angle.
    struct {
        float angle, scale, rotation;
    } cases[] = {{90, 1, 0}, {120, -1, 180}, {400, 1, 0}, {-135, -1, -180}};
    for (auto& one : cases) {
        Utils::SetTransformRotationZAndAutoSetChildMirrorRotation(one.angle, weapon);
        EXPECT_NEAR(weapon->Rotation(), one.angle == 400 ? 40 : one.angle, 1e-4);
        EXPECT_EQ(picture->localScale, Vector2(one.scale, 1));
        EXPECT_EQ(picture->localRotation, one.rotation);
    }
    // With an empty list the picture is left alone and keeps -180 from the last case.
    Utils::SetTransformRotationZAndAutoSetChildMirrorRotation(0, weapon, {});
    EXPECT_EQ(picture->localRotation, -180);
    World::Quit();
}
