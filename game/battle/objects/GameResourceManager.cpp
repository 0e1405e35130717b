#include "game/battle/objects/GameResourceManager.h"

#include <map>

#include "engine/base/WorkThrough.h"
#include "engine/world/Template.h"
#include "game/battle/objects/CloneData.h"
#include "game/battle/objects/PrefabInit.h"
#include "game/config/tables/SceneObjects.h"
#include "game/core/IPoolObj.h"
#include "game/core/ParceloManager.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/lockstep/SyncTimer.h"

namespace vobrk {

namespace {

// An object that was made here, in use or in its pool.
struct PoolObjData {
    Ref<SceneObject> object;
    std::vector<ObjectId>* pool = nullptr;  // the pool for its template
    std::string name;                       // the name that it was made by
    PrefabInit* prefabInit = nullptr;
    std::vector<IPoolObj*> poolObjArray;
    std::shared_ptr<int> limitNum;  // the count that it belongs to
    bool isPooled = false;

    void LeaveLimit() {
        if (auto limit = std::exchange(limitNum, nullptr)) --*limit;
    }
};

struct Pools {
    Pools();
    std::vector<std::unique_ptr<PoolObjData>> poolObjInfoDic;  // by the slot of the object's id
    std::map<std::string, std::vector<ObjectId>, std::less<>>
        poolObjDic;                                  // by address; the last is taken first
    std::vector<LifeRef<SceneObject>> reuseObjList;  // those taken from a pool in this tick

    // Null if the object was not made here, or is destroyed.
    PoolObjData* Find(ObjectId id) {
        PoolObjData* data = id.slot < poolObjInfoDic.size() ? poolObjInfoDic[id.slot].get() : nullptr;
        return data && data->object && data->object->Id() == id ? data : nullptr;
    }
};
Kept<Pools> pools{Lifetime::Scene};

void OnStepUpdateEndAction() {
    WorkThrough(pools->reuseObjList, [](const LifeRef<SceneObject>& reused) {
        SceneObject* object = reused.Get();
        PoolObjData* data = object ? pools->Find(object->Id()) : nullptr;
        if (!data) return;  // given back or destroyed in the same tick
        if (auto* place = object->GetComponent<LvTransform2D>()) place->ForceSetPosition();
        for (IPoolObj* part : data->poolObjArray) part->PoolStart();
        LockvaneManager::SyncedRestartBehaviour(object, true);
    });
}

Pools::Pools() {
    MyLockvaneManager::play->onStepUpdateEndAction.Add(Listener<>([] { OnStepUpdateEndAction(); }));
}

bool IsAddress(std::string_view name) { return name.starts_with("^^"); }

std::string_view AddressOf(std::string_view name) {
    return IsAddress(name) ? name : PrefabInitConfig::Instance->Get(name)->BasePrefabName;
}

// Returns the object that was given back last, or null.
PoolObjData* TakeFromPool(std::string_view address) {
    auto pool = pools->poolObjDic.find(address);
    while (pool != pools->poolObjDic.end() && !pool->second.empty()) {
        PoolObjData* data = pools->Find(pool->second.back());
        pool->second.pop_back();
        if (!data) continue;  // destroyed meanwhile
        data->isPooled = false;
        return data;
    }
    return nullptr;
}

PoolObjData& Remember(SceneObject* object, std::string_view address) {
    const uint32_t slot = object->Id().slot;
    if (slot >= pools->poolObjInfoDic.size()) pools->poolObjInfoDic.resize(slot + 1);
    PoolObjData& data = *(pools->poolObjInfoDic[slot] = std::make_unique<PoolObjData>());
    data.object = object;
    data.pool = &pools->poolObjDic.try_emplace(std::string(address)).first->second;
    data.poolObjArray = object->GetComponentsInChildren<IPoolObj>(true);
    data.prefabInit = object->GetComponent<PrefabInit>();
    return data;
}

void SetUp(PoolObjData& data, std::string_view name, CheckNumLimitHelper* limit) {
    data.name = name;
    if (limit) data.limitNum = limit->AddLimitNum();
    if (data.prefabInit && !IsAddress(name)) data.prefabInit->Init(std::string(name));
}

void Place(SceneObject* object, const LvVector2& position, FP rotation) {
    if (auto* place = object->GetComponent<LvTransform2D>()) {
        place->SetPosition(position);
        place->SetRotation(rotation);
    }
}

}  // namespace

std::shared_ptr<const Template> GameResourceManager::LoadSync(std::string_view name) {
    return ParceloManager::Instance()->LoadSync<const Template>(AddressOf(name),
                                                                UnloadChoice::UnloadWhenSceneChange);
}

void GameResourceManager::AddObjPool(std::string_view name) {
    if (name.empty()) return;
    LoadSync(name);
    if (IsAddress(name)) return;
    const std::string& tree = PrefabInitConfig::Instance->Get(name)->Value5;
    if (!tree.empty()) {
        ParceloManager::Instance()->TryLoadSync<Asset>(tree, UnloadChoice::UnloadWhenSceneChange);
    }
}

SceneObject* GameResourceManager::LoadSyncAndSyncInstantiate(std::string_view name, const LvVector2& position,
                                                             FP rotation, CheckNumLimitHelper* limit,
                                                             std::shared_ptr<LvPlayerInfo> owner) {
    if (limit && !limit->CanInstantiate()) return nullptr;
    const std::string_view address = AddressOf(name);
    if (PoolObjData* data = TakeFromPool(address)) {
        SceneObject* object = data->object.Get();
        object->SetActive(true);
        SetUp(*data, name, limit);
        Place(object, position, rotation);
        pools->reuseObjList.push_back(object);
        for (IPoolObj* part : data->poolObjArray) part->PoolStartImmediately();
        return object;
    }
    SceneObject* object =
        LockvaneManager::SyncedInstantiate2D(LoadSync(address), position, rotation, std::move(owner));
    if (object) SetUp(Remember(object, address), name, limit);
    return object;
}

SceneObject* GameResourceManager::LoadSyncAndSyncInstantiate(std::string_view name, const LvVector2& position,
                                                             FP rotation, FP delay,
                                                             CheckNumLimitHelper* limit) {
    if (limit && !limit->CanInstantiate()) return nullptr;
    const std::string_view address = AddressOf(name);
    if (PoolObjData* data = TakeFromPool(address)) {
        SceneObject* object = data->object.Get();
        SetUp(*data, name, limit);
        Place(object, position, rotation);
        LockvaneManager::Timer().SetTimer(
            [object = LifeRef(object)](int32_t) {
                if (!object) return;
                object->SetActive(true);
                pools->reuseObjList.push_back(object);
            },
            delay);
        for (IPoolObj* part : data->poolObjArray) part->PoolStartImmediately();
        return object;
    }
    SceneObject* object = LockvaneManager::SyncedInstantiate2D(LoadSync(address), position, rotation, delay);
    if (object) SetUp(Remember(object, address), name, limit);
    return object;
}

std::string GameResourceManager::NameOf(const SceneObject& object) {
    const PoolObjData* data = pools->Find(object.Id());
    return data ? data->name : "";
}

void GameResourceManager::SyncReturn(SceneObject* object) {
    PoolObjData* data = pools->Find(object->Id());
    if (!data) return SyncDestroy(object);
    if (std::exchange(data->isPooled, true)) return;
    LockvaneManager::SyncedDisableBehaviour(object, true);
    object->SetActive(false);
    data->LeaveLimit();
    object->EndLives();
    for (IPoolObj* part : data->poolObjArray) part->ResetObj();
    data->pool->push_back(object->Id());
}

void GameResourceManager::SyncDestroy(SceneObject* object) {
    if (PoolObjData* data = pools->Find(object->Id())) {
        data->LeaveLimit();
        pools->poolObjInfoDic[object->Id().slot].reset();
    }
    LockvaneManager::SyncedDestroy(object);
}

}  // namespace vobrk
