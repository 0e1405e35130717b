#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Text.h"
#include "engine/world/World.h"

namespace vobrk {

namespace Utils {

// The children baseName1, baseName2, … up to the first gap, at most `count` (-1: all), or their components;
// one without such a component keeps its place.
template <class T>
std::vector<T*> FindComponentArray(const SceneObject* parent, std::string_view baseName, int count) {
    std::vector<T*> found;
    for (int i = 1; count == -1 || i <= count; i++) {
        SceneObject* child = parent->Find(Text("{0}{1}", baseName, i));
        if (!child) break;
        if constexpr (std::is_same_v<T, SceneObject>) {
            found.push_back(child);
        } else {
            found.push_back(child->GetComponent<T>());
        }
    }
    return found;
}

// At the end of the frame or tick.
template <class T>
void RemoveGameObjectComponent(SceneObject* object) {
    World::Destroy(object->GetComponent<T>());
}

}  // namespace Utils

namespace PluginUtils {

template <class T>
T* GetOrAddComponent(SceneObject* object) {
    T* component = object->GetComponent<T>();
    return component ? component : object->AddComponent<T>();
}

template <class T>
void DestroyImmediateComponent(SceneObject* object) {
    World::DestroyNow(object->GetComponent<T>());
}

// "Root/Child/Object"
inline std::string DebugTransformName(const SceneObject* object) {
    return object->Parent() ? DebugTransformName(object->Parent()) + "/" + object->name : object->name;
}

}  // namespace PluginUtils

}  // namespace vobrk
