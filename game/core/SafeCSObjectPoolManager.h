#pragma once
#include <memory>
#include <vector>

#include "engine/base/Kept.h"
#include "engine/world/SceneLoader.h"

namespace vobrk {

// Spare plain objects by type, so that hot code borrows a list or a record instead of
// allocating one. What is never returned is simply freed. Main thread only.
//     auto ids = SafeCSObjectPoolManager::Get<std::vector<int>>();
//     …
//     SafeCSObjectPoolManager::Return(std::move(ids));
class SafeCSObjectPoolManager {
public:
    // The spare one returned last, or a new one; always a new one while the scene changes. Lists and maps
    // come empty, everything else as it was given back: whoever takes it resets it.
    template <class T>
    static std::unique_ptr<T> Get() {
        auto& spare = *spares<T>;
        if (spare.empty() || SceneLoader::IsLoading()) return std::make_unique<T>();
        std::unique_ptr<T> object = std::move(spare.back());
        spare.pop_back();
        return object;
    }

    template <class T>
    static void Return(std::unique_ptr<T> object) {
        if constexpr (
            requires { object->emplace_back(); } || requires { typename T::mapped_type; }) {
            object->clear();
        }
        spares<T>->push_back(std::move(object));
    }

    // Returns every object and leaves the list empty.
    template <class T>
    static void ReturnList(std::vector<std::unique_ptr<T>>& list) {
        for (auto& object : list) Return(std::move(object));
        list.clear();
    }

private:
    template <class T>
    static inline Kept<std::vector<std::unique_ptr<T>>> spares{Lifetime::Process};
};

}  // namespace vobrk
