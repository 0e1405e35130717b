#pragma once
#include "game/abilities/bullets/BaseBullet.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/core/LayerName.h"
#include "game/lockstep/LvTransform2D.h"
#include "tests/game/battle/BattleTest.h"

namespace vobrk {

// A hero who shoots, and slimes as targets.
class ShootingTest : public BattleTest {
protected:
    ShootingTest() {
        LoadRows<PropertyConfig>({{{"ID", "Hero"}}, {{"ID", "Slime"}, {"Strength", "100"}}});
        AddEntity("Hero", R"("CharacterHealth", )");
        AddEntity("Slime", R"("CharacterHealth", "BaseSkillController", )");
        hero = Spawn("Hero");
        hero->Owner()->layer = int(LayerName::Camp_1);
        hero->RefreshLayerMask();
        damage->damageParam.damageMin = damage->damageParam.damageMax = 10;
    }
    CharacterHealth& AddSlime(LvVector2 place) {
        PropertyHolder* slime = Spawn("Slime", place);
        slime->Owner()->layer = int(LayerName::Camp_2);
        slime->fastPhysicsItem->SetLayer(slime->Owner()->layer);
        return *slime->health;
    }
    BaseBullet* Shoot(const std::string& name) {
        BaseBullet* bullet = nullptr;
        InTick([&] {
            auto* object =
                GameResourceManager::LoadSyncAndSyncInstantiate("^^" + name + ".prefab", {}, shotRotation);
            bullet = object->GetComponent<BaseBullet>();
            CreatePrefabCloneData data;
            data.holder = hero;
            data.attackLayerMask = hero;
            data.damage = damage;
            data.targetHolderIndex = targetHolderIndex;
            bullet->Init(data);
        });
        return bullet;
    }
    PropertyHolder* hero;
    int targetHolderIndex = 0;
    FP shotRotation;
    std::shared_ptr<BaseDamage> damage = std::make_shared<BaseDamage>();
};

}  // namespace vobrk
