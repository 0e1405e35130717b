#include "game/battle/objects/PrefabInit.h"

#include "game/config/tables/SceneObjects.h"
#include "game/lockstep/LvCollider2D.h"
#include "game/lockstep/LvRigidBody2D.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

class PrefabInitTest : public BattleTest {
protected:
    PrefabInitTest() {
        LoadRows<PropertyConfig>({{{"ID", "Slime"}}});
        AddEntity("Walker", R"("LvRigidBody2D", "CharacterPrefabInit",)");
        LoadRows<PrefabInitConfig>(
            {{{"ID", "Plain"}, {"BasePrefabName", "^^Walker.prefab"}, {"Value1", "Slime"}},
             {{"ID", "Odd"},
              {"BasePrefabName", "^^Walker.prefab"},
              {"Value1", "Slime"},
              {"Value10", "600;400"},
              {"Value12", "1"},
              {"value14", "2"},
              {"Value21", "1"},
              {"Value23", "2"},
              {"Value24", "25"},
              {"Value25", "0;1"}},
             {{"ID", "Trigger"},
              {"BasePrefabName", "^^Walker.prefab"},
              {"Value1", "Slime"},
              {"Value10", "600;400;800;900"},
              {"Value23", "1"}}});
    }

    std::string Make(const std::string& id) {
        std::string text;
        InTick([&] {
            SceneObject* made = GameResourceManager::LoadSyncAndSyncInstantiate(id, {}, 0);
            auto* holder = made->GetComponent<PropertyHolder>();
            auto* circle = made->GetComponent<LvCircleCollider2D>();
            const LvVector2 hit = holder->fastPhysicsItem->Size();
            text = Text("layer {0}, radius {1}, hit {2} {3}, hook {4}, mass {5}", made->layer,
                        circle->radius().ToFixed(2), hit.x.ToFixed(2), hit.y.ToFixed(2), circle->hookLayer,
                        holder->lvRigidBody2D()->mass().ToFixed(1));
            if (circle->isTrigger()) text += ", trigger";
            if (holder->isKinematicDefault) text += ", kinematic";
            if (holder->cannotSetAsTarget) text += ", no target";
            if (holder->IsNotNeedBuffSlider == 2) text += ", no buff bar";
            GameResourceManager::SyncReturn(made);
        });
        return text;
    }
};

}  // namespace

TEST_F(PrefabInitTest, EachKindSetsWhatAnotherHasChanged) {
    const std::string plain = "layer 0, radius 0.50, hit 1.00 1.00, hook -1, mass 1.0";
    EXPECT_EQ(Make("Plain"), plain);
    EXPECT_EQ(Make("Odd"),
              "layer 8, radius 0.30, hit 0.60 0.40, hook 30, mass 2.5, kinematic, no target, no buff bar");
    EXPECT_EQ(Make("Plain"), plain);
    EXPECT_EQ(Make("Trigger"), "layer 0, radius 0.30, hit 0.80 0.90, hook -1, mass 1.0, trigger");
    EXPECT_EQ(Make("Plain"), plain);
}
