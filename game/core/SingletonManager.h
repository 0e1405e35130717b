#pragma once
#include <string_view>

#include "engine/world/World.h"

namespace vobrk {

class ISingleton {
public:
    virtual ~ISingleton() = default;
    virtual void Init() = 0;  // once, right after the component was made
};

// Components that are used like singletons and made when they are first asked for: on
// an object that is kept across scenes, or on one that ends with the current scene, so
// that each scene begins with new ones.
class SingletonManager {
public:
    static constexpr std::string_view SceneSingleton = "SceneSingletonManager";
    static constexpr std::string_view DontDestroySingleton = "DontDestroySingletonManager";

    template <class T>
    static T* GetInstance(bool isDontDestroy) {
        // References to what has been destroyed read as none, so nothing needs to be told of a scene's end.
        static Ref<T> known[2];
        Ref<T>& instance = known[isDontDestroy];
        if (!instance) {
            T* made = Holder(isDontDestroy)->template AddComponent<T>();
            instance = made;
            if constexpr (std::is_base_of_v<ISingleton, T>) made->Init();
        }
        return instance.Get();
    }

private:
    static SceneObject* Holder(bool isDontDestroy);
};

}  // namespace vobrk
