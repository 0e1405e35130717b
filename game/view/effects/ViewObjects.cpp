#include "game/view/effects/ViewObjects.h"

#include <algorithm>
#include <array>
#include <climits>
#include <map>

#include "engine/base/Log.h"
#include "engine/view/parts/LineRenderer.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/objects/PrefabInit.h"
#include "game/core/IPoolObj.h"
#include "game/core/OrvelTimerManager.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

namespace {

struct PoolObjData {
    std::shared_ptr<const Template> source;
    Vector2 scale;  // the template's
    bool isPooled = false;
    std::vector<IPoolObj*> poolObjArray;
};

struct Pools {
    std::map<ObjectId, PoolObjData> poolObjInfoDic;
    std::map<const Template*, std::vector<Ref<SceneObject>>> poolObjDic;  // the last one is used first
    std::map<GameObjectType, std::vector<LifeRef<SceneObject>>> limited;  // some may be gone already
};
Kept<Pools> pools{Lifetime::Scene};

// How many of each kind may be shown at once.
struct Limits {
    std::array<int, 6> most{INT_MAX, 30, 5, 30, 30, 200};
};
Kept<Limits> limits{Lifetime::Process};

bool MayCome(GameObjectType type) {
    if (type == GameObjectType::Normal) return true;
    if (LockvaneManager::IsReconnecting()) return false;
    auto& shown = pools->limited[type];
    std::erase_if(shown, [](auto& object) { return !object; });
    return static_cast<int>(shown.size()) < limits->most[static_cast<size_t>(type)];
}

SceneObject* TakeFromPool(const Template* source) {
    auto& pool = pools->poolObjDic[source];
    while (!pool.empty()) {
        SceneObject* object = pool.back().Get();
        pool.pop_back();
        if (object) return object;  // it may have been destroyed with its parent
    }
    return nullptr;
}

}  // namespace

SceneObject* ViewObjects::LoadSyncAndInstantiate(std::string_view name, Vector2 place, float rotation,
                                                 GameObjectType type) {
    if (!MayCome(type)) return nullptr;
    std::shared_ptr<const Template> source;
    SceneObject* object = nullptr;
    bool isNew = false;
    Contained(name, [&] {
        source = GameResourceManager::LoadSync(name);
        object = TakeFromPool(source.get());
        isNew = !object;
        if (isNew) object = World::Instantiate(source);
    });
    if (!object) return nullptr;
    if (isNew) {
        pools->poolObjInfoDic[object->Id()] = {source, object->localScale, false,
                                               object->GetComponentsInChildren<IPoolObj>(true)};
    }
    if (type != GameObjectType::Normal) pools->limited[type].emplace_back(object);
    PoolObjData& data = pools->poolObjInfoDic.at(object->Id());
    data.isPooled = false;
    object->SetPosition(place);
    object->localRotation = rotation;
    object->localScale = data.scale;
    object->SetActive(true);
    auto* prefabInit = object->GetComponent<PrefabInit>();
    if (prefabInit && !name.starts_with("^^")) prefabInit->Init(std::string(name));
    if (!isNew) {
        for (auto* trail : object->GetComponentsInChildren<TrailRenderer>(true)) trail->Clear();
        for (IPoolObj* part : data.poolObjArray) part->PoolStartImmediately();
        for (IPoolObj* part : data.poolObjArray) part->PoolStart();
    }
    return object;
}

void ViewObjects::ReturnGameObject(SceneObject* object) {
    if (!object) return;
    auto known = pools->poolObjInfoDic.find(object->Id());
    if (known == pools->poolObjInfoDic.end()) return World::Destroy(object);
    PoolObjData& data = known->second;
    if (std::exchange(data.isPooled, true)) return;
    object->SetParent(nullptr);
    object->SetActive(false);
    object->EndLife();
    for (IPoolObj* part : data.poolObjArray) part->ResetObj();
    pools->poolObjDic[data.source.get()].emplace_back(object);
}

void ViewObjects::ReturnGameObject(SceneObject* object, float delay) {
    OrvelTimerManager::Instance()->SetTimer([object = LifeRef(object)] { ReturnGameObject(object.Get()); },
                                            delay, 1, 0);
}

void ViewObjects::SetLimits(const EffectLimits& wanted) {
    limits->most = {INT_MAX, wanted.Effect, 5, wanted.UIFlyNum, wanted.SelfEffect, wanted.UIFlyNumSelf};
}

}  // namespace vobrk
