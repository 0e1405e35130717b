#include "game/battle/objects/GameResourceManager.h"

#include <map>

#include "engine/base/OrderedMap.h"
#include "engine/world/Template.h"
#include "game/battle/objects/CloneData.h"
#include "game/battle/objects/PrefabInit.h"
#include "game/config/tables/SceneObjects.h"
#include "game/core/IPoolObj.h"
#include "game/core/ParceloManager.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/lockstep/SyncTimer.h"

template <>
struct std::hash<vobrk::ObjectId> {  // allowed: for OrderedMap
    size_t operator()(vobrk::ObjectId id) const { return id.slot; }
};

namespace vobrk {

namespace {

// An object that was made here, in use or in its pool.
struct PoolObjData {
    Ref<SceneObject> object;
    std::string loadPath;  // the template's address
    std::string name;      // what it was asked for as
    PrefabInit* prefabInit = nullptr;
    std::vector<IPoolObj*> poolObjArray;
    std::shared_ptr<int> limitNum;  // of the limit that it counts in
    bool isPooled = false;

    void LeaveLimit() {
        if (auto limit = std::exchange(limitNum, nullptr)) --*limit;
    }
};

struct Pools {
    Pools();
    OrderedMap<ObjectId, PoolObjData> poolObjInfoDic;
    std::map<std::string, std::vector<ObjectId>, std::less<>>
        poolObjDic;                                  // by address; the last is taken first
    std::vector<LifeRef<SceneObject>> reuseObjList;  // those taken from a pool in this tick
};
Kept<Pools> pools{Lifetime::Scene};

void OnStepUpdateEndAction() {
    for (auto& reused : std::exchange(pools->reuseObjList, {})) {
        SceneObject* object = reused.Get();
        auto known = object ? pools->poolObjInfoDic.find(object->Id()) : pools->poolObjInfoDic.end();
        if (known == pools->poolObjInfoDic.end()) continue;  // given back or destroyed in the same tick
        if (auto* place = object->GetComponent<LvTransform2D>()) place->ForceSetPosition();
        for (IPoolObj* part : known->second.poolObjArray) part->PoolStart();
        LockvaneManager::SyncedRestartBehaviour(object, true);
    }
}

Pools::Pools() {
    MyLockvaneManager::play->onStepUpdateEndAction.Add(Listener<>([] { OnStepUpdateEndAction(); }));
}

bool IsAddress(std::string_view name) { return name.starts_with("^^"); }

std::string_view AddressOf(std::string_view name) {
    return IsAddress(name) ? name : PrefabInitConfig::Instance->Get(name)->BasePrefabName;
}

// The last one that was given back, or none.
PoolObjData* TakeFromPool(std::string_view address) {
    auto pool = pools->poolObjDic.find(address);
    while (pool != pools->poolObjDic.end() && !pool->second.empty()) {
        auto data = pools->poolObjInfoDic.find(pool->second.back());
        pool->second.pop_back();
        if (data == pools->poolObjInfoDic.end() || !data->second.object) continue;  // destroyed meanwhile
        data->second.isPooled = false;
        return &data->second;
    }
    return nullptr;
}

PoolObjData& Remember(SceneObject* object, std::string_view address) {
    PoolObjData& data = pools->poolObjInfoDic[object->Id()];
    data.object = object;
    data.loadPath = address;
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

void EndLives(SceneObject* object) {
    object->EndLife();
    for (auto& component : object->Components()) component->EndLife();
    for (int i = 0; i < object->ChildCount(); i++) EndLives(object->Child(i));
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
    auto known = pools->poolObjInfoDic.find(object.Id());
    return known == pools->poolObjInfoDic.end() ? "" : known->second.name;
}

void GameResourceManager::SyncReturn(SceneObject* object) {
    auto known = pools->poolObjInfoDic.find(object->Id());
    if (known == pools->poolObjInfoDic.end()) return SyncDestroy(object);
    PoolObjData& data = known->second;
    if (std::exchange(data.isPooled, true)) return;
    LockvaneManager::SyncedDisableBehaviour(object, true);
    object->SetActive(false);
    data.LeaveLimit();
    EndLives(object);
    for (IPoolObj* part : data.poolObjArray) part->ResetObj();
    pools->poolObjDic[data.loadPath].push_back(object->Id());
}

void GameResourceManager::SyncDestroy(SceneObject* object) {
    auto known = pools->poolObjInfoDic.find(object->Id());
    if (known != pools->poolObjInfoDic.end()) {
        known->second.LeaveLimit();
        pools->poolObjInfoDic.erase(known);
    }
    LockvaneManager::SyncedDestroy(object);
}

}  // namespace vobrk
