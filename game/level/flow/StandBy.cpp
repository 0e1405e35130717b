#include "engine/world/SerializeData.h"
#include "engine/world/World.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/core/SerializeDataKey.h"
#include "game/level/triggers/BaseTrigger.h"

namespace vobrk {

namespace {

// Holds things of a level back at its start, until a trigger makes them appear: barriers, gates, the next
// wave.
class StandBy : public SceneCompanion {
    void InitDisactiveObjSet(LockvaneManager::ObjectSet& set) override {
        using Key = SerializeDataKey;
        for (auto* data : World::FindComponents<BuilderCreateSerializeData>()) {
            // These are visible from the start, but don't take part in the battle yet.
            for (SceneObject* object : data->FindObjArray<SceneObject>(Key::ActiveKey)) {
                if (object) set.push_back(object);
            }
            for (std::string_view key : {Key::DestroyActive, Key::CreateObjKey, Key::NormalBasalActiveKey}) {
                for (SceneObject* object : data->FindObjArray<SceneObject>(key)) SwitchOff(object);
            }
        }
        for (DelayTrigger* delay : World::FindComponents<DelayTrigger>()) {
            for (auto& object : delay->objectArray) SwitchOff(object.Get());
        }
    }

    static void SwitchOff(SceneObject* object) {
        if (object) object->SetActive(false);
    }
};
const Kinds<SceneCompanion>::Of<StandBy> registered;

}  // namespace

}  // namespace vobrk
