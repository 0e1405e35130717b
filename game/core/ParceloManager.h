#pragma once
#include <map>
#include <string>

#include "engine/assets/Asset.h"
#include "game/core/SingletonManager.h"

namespace vobrk {

class Template;

enum class UnloadChoice { UnloadImmediately = 0, UnloadWhenSceneChange = 1, NeverUnLoad = 2 };

// Loads assets by address and keeps them loaded as long as the first load chose: for half a second at most,
// until the next scene is asked for, or for ever. Whoever still holds an asset then keeps it alive.
// AssetPackage tells which addresses there are.
class ParceloManager : public Component {
public:
    static ParceloManager* Instance() { return SingletonManager::GetInstance<ParceloManager>(true); }

    // None when the asset is no T. An unknown address throws.
    template <class T>
    std::shared_ptr<T> LoadSync(std::string_view location, UnloadChoice choice) {
        return std::dynamic_pointer_cast<T>(Load(location, choice));
    }

    // None as well when there is no such address.
    template <class T>
    std::shared_ptr<T> TryLoadSync(std::string_view location, UnloadChoice choice) {
        if (!IsThere(location)) return nullptr;
        return LoadSync<T>(location, choice);
    }

    // Under a parent the instance has the template's place relative to it.
    SceneObject* LoadAndInstantiateSync(std::string_view location, UnloadChoice choice,
                                        SceneObject* parent = nullptr);

protected:
    void Awake() override;
    void Update() override;

private:
    struct Completed {
        std::shared_ptr<Asset> asset;
        UnloadChoice choice;
    };
    static constexpr double checkInterval = 0.5;

    static bool IsThere(std::string_view location);
    std::shared_ptr<Asset> Load(std::string_view location, UnloadChoice choice);
    void Release(UnloadChoice choice);
    void BeforeSceneLoad() { Release(UnloadChoice::UnloadWhenSceneChange); }

    std::map<std::string, Completed, std::less<>> completedDic;
    double lastCheckTime = 0;
};

}  // namespace vobrk
