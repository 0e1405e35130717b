#include "game/battle/rules/CampManager.h"

#include <gtest/gtest.h>

#include "engine/world/World.h"
#include "game/battle/BattleState.h"
#include "game/core/LayerUtil.h"

using namespace vobrk;

TEST(CampManagerTest, ObjectsFightByTheirLayer) {
    SceneObject object("object");
    object.layer = static_cast<int>(LayerName::Bullet);
    EXPECT_EQ(CampManager::GetCampName(&object), CampName::None);
    EXPECT_EQ(CampManager::GetAttackEnemy(&object).size(), 8u);

    CampManager::SetSelfCamp(&object, static_cast<int>(CampName::Camp_1));
    EXPECT_EQ(CampManager::GetCampLayerMask(CampManager::GetAttackEnemy(&object)),
              LayerUtil::GetLayerMask({LayerName::Camp_2, LayerName::Camp_3, LayerName::Camp_4,
                                       LayerName::Camp_5, LayerName::Camp_7}) |
                  1 << 17);
    EXPECT_EQ(CampManager::GetCampLayerMask(CampManager::GetNormalFriend(&object)), 1 << 8 | 1 << 11);

    CampManager::ChangeEnemyCamp({{CampName::Camp_1}}, {{CampName::Camp_1}});
    EXPECT_EQ(CampManager::GetAimEnemy(&object), CampManager::Camps{CampName::Camp_1});
    object.layer = static_cast<int>(CampName::Camp_8);
    EXPECT_TRUE(CampManager::GetAttackEnemy(&object).empty());
    World::Quit();
    object.layer = static_cast<int>(CampName::Camp_1);
    EXPECT_EQ(CampManager::GetAimEnemy(&object).size(), 4u);
}

TEST(CampManagerTest, TemplatesNameTheirCampByNumber) {
    auto layers = [] {
        std::vector<int> layers;
        for (int number : {0, 2, 3, 4, 5, 6, 7}) {
            layers.push_back(CampManager::GetLayerByPrefabInitValue14(number));
        }
        return layers;
    };
    EXPECT_EQ(layers(), (std::vector{10, 8, 14, 16, 15, 11, 10}));
    battleState->curGameMode = GameMode::DeathMatch;
    EXPECT_EQ(layers(), (std::vector{17, 17, 17, 16, 17, 17, 17}));
    World::Quit();
}
