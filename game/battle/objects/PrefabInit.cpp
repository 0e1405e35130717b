#include "game/battle/objects/PrefabInit.h"

#include "engine/base/Kinds.h"
#include "game/battle/Looks.h"
#include "game/battle/rules/CampManager.h"
#include "game/config/tables/SceneObjects.h"

namespace vobrk {

static const Kinds<Component>::Of<MatrixPrefabInit> matrix;

void PrefabInit::Awake() { baseLayer = Owner()->layer; }

void PrefabInit::Init(const std::string& id) {
    const PrefabInitConfigRow& row = *PrefabInitConfig::Instance->Get(id);
    SetUp(row);
    CampManager::SetSelfCamp(Owner(),
                             row.value14 ? CampManager::GetLayerByPrefabInitValue14(row.value14) : baseLayer);
    for (auto* look : Owner()->GetComponents<IPrefabLook>()) look->Init(row);
}

}  // namespace vobrk
