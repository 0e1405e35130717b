#include "game/core/SingletonManager.h"

namespace vobrk {

SceneObject* SingletonManager::Holder(bool isDontDestroy) {
    static Ref<SceneObject> dontDestroySingletonManager, sceneSingletonManager;
    if (!dontDestroySingletonManager) {
        dontDestroySingletonManager = World::Create(std::string(DontDestroySingleton));
        World::KeepAcrossScenes(dontDestroySingletonManager.Get());
    }
    if (isDontDestroy) return dontDestroySingletonManager.Get();
    if (!sceneSingletonManager) sceneSingletonManager = World::Create(std::string(SceneSingleton));
    return sceneSingletonManager.Get();
}

}  // namespace vobrk
