#include "game/core/ParceloManager.h"

#include "engine/assets/AssetPackage.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/Template.h"

namespace vobrk {

SceneObject* ParceloManager::LoadAndInstantiateSync(std::string_view location, UnloadChoice choice,
                                                    SceneObject* parent) {
    auto source = LoadSync<Template>(location, choice);
    if (!source) throw std::invalid_argument("not an object template: " + std::string(location));
    return World::Instantiate(source, parent);
}

void ParceloManager::Awake() { SceneLoader::On().beforeLoad.Add(On(this, &ParceloManager::BeforeSceneLoad)); }

void ParceloManager::Update() {
    if (World::Time().time - lastCheckTime <= checkInterval) return;
    lastCheckTime = World::Time().time;
    Release(UnloadChoice::UnloadImmediately);
}

bool ParceloManager::IsThere(std::string_view location) {
    return AssetPackage::Default().ContainsLocation(location);
}

std::shared_ptr<Asset> ParceloManager::Load(std::string_view location, UnloadChoice choice) {
    auto known = completedDic.find(location);
    if (known != completedDic.end()) return known->second.asset;
    auto asset = AssetPackage::Default().Load(location);
    completedDic.emplace(location, Completed{asset, choice});
    return asset;
}

void ParceloManager::Release(UnloadChoice choice) {
    std::erase_if(completedDic, [choice](const auto& entry) { return entry.second.choice == choice; });
}

}  // namespace vobrk
