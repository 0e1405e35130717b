#include <gtest/gtest.h>

#include "game/battle/damage/Health.h"
#include "game/battle/drops/Items.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/rules/CampManager.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/tables/Weapons.h"
#include "tests/game/GameTables.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

struct WeaponsTest : GameTables, BattleTest {};

// Somebody who holds the weapon's button must hurt the dummy in front of them.
TEST_F(WeaponsTest, EachOneHurts) {
    AddTemplate("Bearer", R"({"layer": 8, "parts": ["SerializeData", ["LvTransform2D", {"isStatic": false}],
        "LvCircleCollider2D", "FastPhysicsItem", "BaseStateManager", "BaseSkillController", "CharacterHealth",
        "BasePhysicsController", "EquipmentManager", "PropertyHolder"], "data": [["PropertyConfig", "Slime"]]})");
    for (const WeaponConfigRow& row : WeaponConfig::Instance->rowList()) {
        SCOPED_TRACE(row.WeaponName);
        PropertyHolder* bearer = Spawn("Bearer");
        PropertyHolder* dummy = Spawn("Dummy", {FP(13) * FP::EN1, 0});
        InTick([&] {
            CampManager::SetSelfCamp(bearer->Owner(), static_cast<int>(CampName::Camp_1));
            CampManager::SetSelfCamp(dummy->Owner(), static_cast<int>(CampName::Camp_2));
            auto* weapon = Utils::CreateWeapon(row, {})->GetComponent<BaseWeapon>();
            bearer->equipmentManager->PickUpEquipment(*weapon, false, false);
        });
        const SkillContainer& attack = *bearer->equipmentManager->weapon->skillContainer;
        const FP charge = FP::Max(attack.accumlateTime, 0);
        for (FP time; time < 2; time += LockvaneManager::DeltaTime()) {
            InTick([&] {
                bearer->equipmentManager->StartWeaponAccumlate(0);
                const bool isCharged =
                    attack.isAccumlating() && attack.accumalteBeginTime + charge <= LockvaneManager::Time();
                if (isCharged) bearer->equipmentManager->EndWeaponAccumlate(0);
            });
        }
        const bool isFoes = row.WeaponName.find("_0") == std::string::npos;
        EXPECT_GT(dummy->health->maxHP - dummy->health->curHP(), isFoes ? 0 : 50);
        InTick([&] {
            bearer->Destroy();
            dummy->Destroy();
        });
    }
}

}  // namespace
