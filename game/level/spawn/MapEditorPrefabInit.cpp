#include "game/level/spawn/MapEditorPrefabInit.h"

#include "engine/base/Kinds.h"
#include "engine/base/LvRandom.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/SceneObjects.h"
#include "game/config/tables/Settings.h"
#include "game/core/MilliFields.h"
#include "game/level/flow/ProcessManager.h"
#include "game/lockstep/Later.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<MapEditorPrefabInit> one;
const Kinds<Component>::Of<SizeRandomMapEditorPrefabInit> sizeRandom;

Kept<std::map<std::string, LifeRef<PropertyHolder>>> LobbyPets{Lifetime::Scene};

}  // namespace

void MapEditorPrefabInit::ReadFields(FieldReader& reader) {
    reader.Read("prefabInitId", prefabInitId);
    reader.Read("aimToTarget", aimToTarget);
    reader.Read("customIndex", customIndex);
    reader.Read("isActive", isActive);
}

void MapEditorPrefabInit::Awake() { followTra = GetComponent<LvFollowTransform2D>(); }

void MapEditorPrefabInit::CreateLobbyPet() {
    for (const PetConfig::Row& pet : PetConfig::Instance->rowList()) {
        const std::string id = pet.ID + "NpcCharacter";
        const BaseSettingConfig::Row* place = BaseSettingConfig::Instance->TryGet(id);
        if (!place) continue;
        LifeRef<PropertyHolder>& standing = (*LobbyPets)[id];
        const bool goesAlong = *isPetWorn && (*isPetWorn)(pet.ID);
        if (goesAlong && standing) {
            standing->Destroy();
            standing = {};
        } else if (!goesAlong && !standing) {
            SceneObject* made = GameResourceManager::LoadSyncAndSyncInstantiate(
                id, {place->Value3.at(0), place->Value3.at(1)}, 0);
            standing = made->GetComponent<PropertyHolder>();
        }
    }
}

void MapEditorPrefabInit::OnSyncedStart() {
    if (prefabInitId == "LobbyPetInit") return CreateLobbyPet();
    row = PrefabInitConfig::Instance->TryGet(ProcessManager::GetCharacterPrefabInitReplace(prefabInitId));
    Later(0, [self = LifeRef(this)] {
        if (self && self->isActive) self->Create();
    });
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

void MapEditorPrefabInit::Report(SceneObject& created) {
    if (onCreateObj) onCreateObj(created);
    auto* holder = created.GetComponent<PropertyHolder>();
    if (!holder) return;
    holder->customIndex = customIndex;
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
        Report(*created);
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
            SceneObject* created = GameResourceManager::LoadSyncAndSyncInstantiate(id, data.center, 0);
            if (onCreateObj) onCreateObj(*created);
            auto* made = created->GetComponent<IListenDestroy>();  // traps and spawners as well
            if (made && addCheckDestroyObj) addCheckDestroyObj(*made);
        }
    }
    Leave();
}

}  // namespace vobrk
