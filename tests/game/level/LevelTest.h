#pragma once
#include "game/battle/control/IInput.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/level/flow/TriggerManager.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/LvTransform2D.h"
#include "tests/game/GameTables.h"
#include "tests/game/battle/BattleTest.h"

namespace vobrk {

// Triggers of this type write down which entity has set them off.
constexpr TriggerType NoteType{14};
struct NoteAction : ITriggerAction {
    static inline std::vector<std::string> notes;
    TriggerType Type() const override { return NoteType; }
    void Execute(BaseTrigger& trigger, PropertyHolder& holder) override {
        notes.push_back(Text("{0} {1}", trigger.Owner()->name, holder.index));
    }
};

// Everything that a level needs: a TriggerManager, and a hero who can use things.
struct Level : GameTables {
    Level() {
        NoteAction::notes.clear();
        LoadRows<PropertyConfig>({{{"ID", "Hero"}, {"Strength", "100"}},
                                  {{"ID", "Hero3"}},
                                  {{"ID", "Slime"}, {"Strength", "10"}}});
        World::Create("Level")->AddComponent<TriggerManager>();
        LockvaneManager::hooks->getInstantiatePlayerObject = [](LvPlayer&) {
            return World::Instantiate(std::make_shared<Template>("Hero", R"({"layer": 8, "parts": [
                "SerializeData", "LvTransform2D", "LvCircleCollider2D", "FastPhysicsItem", "BaseStateManager",
                "CharacterHealth", "EquipmentManager", "BasePickUpController", "BaseAIController",
                "MoblieInputController", "PropertyHolder"], "data": [["PropertyConfig", "Hero"]]})"));
        };
        InputManager::SetInstance(std::make_unique<IInput>());
    }
};

struct LevelTest : Level, BattleTest {
    LevelTest() {
        AddEntity("Slime", "\"CharacterHealth\",");
        PlayFor(2);  // until the hero has appeared
        hero = PropertyManager::LocalPlayer();
    }

    // Makes a trigger of this class that notes when it goes off. `fields` adds more fields: `,
    // "forHolderType": 1`
    template <class T = BaseTrigger>
    T* Add(const std::string& name, const std::string& fields = "", LvVector2 place = {5, 0},
           const std::string& data = "") {
        AddTemplate(name, Text(R"({{"layer": 24, "parts": ["BuilderCreateSerializeData", "LvTransform2D",
            "FastPhysicsItem", ["{0}", {{"triggerType": 14{1}}}]], "data": [{2}]}})",
                               TypeName<T>(), fields, data));
        SceneObject* made = nullptr;
        InTick([&] {
            made = GameResourceManager::LoadSyncAndSyncInstantiate("^^" + name + ".prefab", place, 0);
            made->name = name;
        });
        Play(1);
        return made->GetComponent<T>();
    }
    bool Use(BaseTrigger* trigger, PropertyHolder* holder = nullptr) {
        bool isUsed = false;
        InTick([&] { isUsed = trigger->Trigger(holder ? *holder : *hero); });
        return isUsed;
    }
    void Go(const LvVector2& place) {
        InTick([&] { hero->lvTransform2D()->SetPosition(place); });
        PlayFor(FP::EN1 * 3);  // until it has looked around
    }
    static std::vector<std::string> TakeNotes() { return std::exchange(NoteAction::notes, {}); }

    PropertyHolder* hero;
};

}  // namespace vobrk
