#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/LvVector2.h"
#include "game/battle/objects/GameBehaviour.h"

namespace vobrk {

class CheckNumLimitHelper;
class Template;

// Makes and takes back the objects of the simulation, and uses them again. A name is either the address of a
// template ("^^DeadLayer.prefab") or a row of PrefabInitConfig, which names the template and sets the object
// up.
class GameResourceManager {
public:
    static std::shared_ptr<const Template> LoadSync(std::string_view name);
    static void AddObjPool(std::string_view name);  // loads what an object of this name will need

    // Null if the limit is reached. An object from the pool keeps its first owner, and joins the simulation
    // at the end of the tick. A new one joins at once.
    static SceneObject* LoadSyncAndSyncInstantiate(std::string_view name, const LvVector2& position,
                                                   FP rotation, CheckNumLimitHelper* limit = nullptr,
                                                   std::shared_ptr<LvPlayerInfo> owner = nullptr);
    // Switched off until the delay is over.
    static SceneObject* LoadSyncAndSyncInstantiate(std::string_view name, const LvVector2& position,
                                                   FP rotation, FP delay,
                                                   CheckNumLimitHelper* limit = nullptr);

    static std::string NameOf(const SceneObject& object);  // that it was made by; empty: not made here

    // An object that was not made here is destroyed. Does nothing if it was already given back.
    static void SyncReturn(SceneObject* object);
    static void SyncDestroy(SceneObject* object);
};

}  // namespace vobrk
