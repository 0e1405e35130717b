#include "game/level/spawn/GameObjectRandom.h"

#include "engine/base/Kinds.h"
#include "engine/base/LvRandom.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"
#include "game/core/PluginUtils.h"
#include "game/level/flow/TriggerManager.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<GameObjectRandom> registered;
}

void GameObjectRandom::ReadFields(FieldReader& reader) {
    reader.Read("objects", objList);
    reader.Read("probabilities", randomProbabilities);
    if (randomProbabilities.size() > objList.size()) reader.Fail("an object for each probability expected");
}

void GameObjectRandom::ChooseAll() {
    for (auto* random : World::FindComponents<GameObjectRandom>()) {
        const int draw = LvRandom::RangeNormal(0, 100);
        random->SetData(PluginUtils::GetProbabilityIndex(random->randomProbabilities, draw, 0));
    }
}

void GameObjectRandom::SetData(int index) {
    for (int i = 0; i < static_cast<int>(objList.size()); i++) {
        SceneObject* object = objList[i].Get();
        if (!object || object->IsActiveSelf() == (i == index)) continue;
        i == index ? TriggerManager::ActiveGameObject(*object) : object->SetActive(false);
    }
}

}  // namespace vobrk
