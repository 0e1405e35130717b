#include "game/level/spawn/MapEditorPrefabInit.h"

#include "engine/base/Kinds.h"
#include "engine/base/LvRandom.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/config/tables/SceneObjects.h"
#include "game/core/MilliFields.h"
#include "game/level/flow/Later.h"
#include "game/level/flow/ProcessManager.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<MapEditorPrefabInit> one;
const Kinds<Component>::Of<SizeRandomMapEditorPrefabInit> sizeRandom;

}  // namespace

void MapEditorPrefabInit::ReadFields(FieldReader& reader) {
    reader.Read("prefabInitId", prefabInitId);
    reader.Read("aimToTarget", aimToTarget);
    reader.Read("customIndex", customIndex);
    reader.Read("isActive", isActive);
}

void MapEditorPrefabInit::Awake() { followTra = GetComponent<LvFollowTransform2D>(); }

void MapEditorPrefabInit::OnSyncedStart() {
    row = PrefabInitConfig::Instance->TryGet(ProcessManager::GetCharacterPrefabInitReplace(prefabInitId));
    Later(0, [self = LifeRef(this)] {
        if (self && self->isActive) self->Create();
    });
}

void MapEditorPrefabInit::SetIsActive(bool isActive) {
    if (!std::exchange(this->isActive, isActive) && isActive) Create();
}

std::string MapEditorPrefabInit::Draw(const PrefabInitConfigRow* row, const std::string& own) {
    if (!row || row->OtherCreatePrefabProbaility.empty()) return own;
    int roll = LvRandom::RangeNormal(0, 1000);
    for (size_t i = 0; i < row->OtherCreatePrefabProbaility.size(); i++) {
        roll -= row->OtherCreatePrefabProbaility[i];
        if (roll < 0) return i < row->OtherCreatePrefabPath.size() ? row->OtherCreatePrefabPath[i] : "";
    }
    return own;
}

void MapEditorPrefabInit::Report(SceneObject& created, int index) {
    if (onCreateObj) onCreateObj(created);
    auto* holder = created.GetComponent<PropertyHolder>();
    if (!holder) return;
    if (index != 0) holder->customIndex = index;
    if (addCheckDestroyObj) addCheckDestroyObj(*holder);
}

void MapEditorPrefabInit::Leave() {
    if (auto tell = std::exchange(onDestroy, nullptr)) tell();
    GameResourceManager::SyncDestroy(Owner());
}

void MapEditorPrefabInit::Create() {
    const std::string id = Draw(row, prefabInitId);
    if (!id.empty()) {
        SceneObject* created =
            GameResourceManager::LoadSyncAndSyncInstantiate(id, followTra->position(), followTra->rotation());
        if (aimToTarget) AimToTarget::SetRotate(*created, aimToTarget->GetRotate(followTra->position()));
        Report(*created, customIndex);
    }
    Leave();
}

// "dataList": [[["Goblin", [3000, 0]], …], …]
void SizeRandomMapEditorPrefabInit::ReadFields(FieldReader& reader) {
    MapEditorPrefabInit::ReadFields(reader);
    const Json* groups = reader.Find("dataList");
    if (!groups) return;
    for (const Json& group : groups->Items()) {
        auto& datas = dataList.emplace_back();
        for (const Json& entry : group.Items()) {
            std::vector<int> place;
            reader.ReadValue(entry.Items().at(1), place);
            datas.push_back(
                {{Utils::ToMilliFP(place.at(0)), Utils::ToMilliFP(place.at(1))}, entry.Items().at(0).Text()});
        }
    }
}

void SizeRandomMapEditorPrefabInit::Create() {
    if (!dataList.empty()) {
        const int drawn = LvRandom::RangeNormal(0, static_cast<int>(dataList.size()));
        for (const Data& data : dataList[static_cast<size_t>(drawn)]) {
            const std::string id =
                Draw(PrefabInitConfig::Instance->TryGet(data.prefabInitId), data.prefabInitId);
            if (id.empty()) continue;
            Report(*GameResourceManager::LoadSyncAndSyncInstantiate(id, data.center, 0), 0);
        }
    }
    Leave();
}

}  // namespace vobrk
