#pragma once
#include "engine/assets/AssetPackage.h"
#include "engine/base/InTick.h"
#include "engine/world/Template.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/config/tables/Properties.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "tests/game/config/TableRows.h"
#include "tests/game/lockstep/LocalLockstep.h"

namespace vobrk {

// A scene that is being played. Each test adds its own templates and rows.
class BattleTest : public LocalLockstep {
    vobrk::InTick simulation;  // lets tests change entities like the battle itself

protected:
    BattleTest() {
        MyLockvaneManager::play->onGameStarted.Add(
            Listener<>([] { FastPhysicsManager::SetDynamicTreeDic(std::array{-1}); }));
        StartScene();
        Play(16);
    }
    ~BattleTest() override { AssetPackage::Default().Clear(); }

    // "^^Slime.prefab" for "Slime"
    static void AddTemplate(const std::string& name, const std::string& text) {
        AssetPackage::Default().AddMade("^^" + name + ".prefab",
                                        [=] { return std::make_shared<Template>(name, text); });
    }

    // An entity whose row of PropertyConfig has the same name. `parts` come before the entity itself:
    // `"LvRigidBody2D", `
    static void AddEntity(const std::string& name, const std::string& parts = "") {
        AddTemplate(
            name,
            Text(R"({{"parts": ["SerializeData", "LvTransform2D", "LvCircleCollider2D", "FastPhysicsItem",
            "BaseStateManager", {0} "PropertyHolder"], "data": [["PropertyConfig", "{1}"]]}})",
                 parts, name));
    }

    // Only the simulation's own steps may make and change objects.
    template <class Work>
    void InTick(Work work) {
        MyLockvaneManager::EnterTick(work);
        Play(1);
    }
    PropertyHolder* Spawn(const std::string& name, const LvVector2& place = {}) {
        SceneObject* made = nullptr;
        InTick([&] {
            made = GameResourceManager::LoadSyncAndSyncInstantiate("^^" + name + ".prefab", place, 0);
        });
        return made->GetComponent<PropertyHolder>();
    }
    void PlayFor(FP seconds) { Play((seconds / LockvaneManager::DeltaTime()).AsInt() + 1); }
};

}  // namespace vobrk
