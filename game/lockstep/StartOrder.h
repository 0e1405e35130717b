#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "engine/base/Kinds.h"
#include "engine/world/SceneObject.h"

namespace vobrk {

// Sorts components of a scene in the order in which they join the simulation. The names of their object,
// their class and the object's parents decide, byte by byte. Equal ones keep the order of the scene.
template <class T>
void SortForStart(std::vector<T*>& components) {
    using Names = std::vector<std::string_view>;
    std::vector<std::pair<Names, T*>> named;
    for (T* component : components) {
        Names names{component->Owner()->name, Kinds<Component>::NameOf(*component)};
        for (SceneObject* up = component->Owner()->Parent(); up; up = up->Parent()) names.push_back(up->name);
        named.emplace_back(std::move(names), component);
    }
    std::stable_sort(named.begin(), named.end(), [](auto& a, auto& b) { return a.first < b.first; });
    for (size_t i = 0; i < named.size(); i++) components[i] = named[i].second;
}

}  // namespace vobrk
