#include "game/ui/goods/SkinPicture.h"

#include <gmock/gmock.h>

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Json.h"
#include "engine/ui/Widget.h"
#include "engine/view/parts/Animator.h"
#include "engine/world/World.h"
#include "game/config/tables/Skins.h"
#include "tests/game/config/TableRows.h"

using namespace vobrk;

namespace {

TEST(SkinPictureTest, ShowsAHeroInASkinAsItMoves) {
    LoadRows<SkinConfig>({{{"ID", "Bowman2"}, {"PlayerSpritePath", "Heroes/bowman;Heroes/other"}}});
    AssetPackage::Default().AddMade("^^BowmanSkin2_Controller.controller", [] {
        return std::make_shared<AnimatorController>(
            Json::Parse(R"({"clips": [{"name": "Idle", "sprites": "Heroes/bowman"}]})", "made"));
    });
    SceneObject* hero = World::Create("Hero");
    auto& image = *hero->AddComponent<Image>();
    auto& animator = *hero->AddComponent<Animator>();
    UIUtils::SetCharacterAnimatorControllerAndSprite("Bowman2", animator, image);
    ASSERT_TRUE(animator.Controller());
    EXPECT_TRUE(animator.Controller()->FindClip("Idle"));
    ASSERT_TRUE(image.sprite);
    EXPECT_EQ(image.sprite->name, "bowman");
    const auto before = image.sprite;
    UIUtils::SetCharacterAnimatorControllerAndSprite("Nobody", animator, image);
    EXPECT_EQ(image.sprite, before);
    World::Quit();
    AssetPackage::Default().Clear();
}

}  // namespace
