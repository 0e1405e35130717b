#pragma once
#include <functional>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <vector>

#include "engine/base/Kept.h"

namespace vobrk {

// Spare objects of one kind. One with a CleanUp() is cleaned when it is taken, not when it comes back.
// Main thread only.
template <class T>
class ResourcePool {
public:
    // The one that all users of T share, until the scene ends.
    static ResourcePool& GetPool() { return *shared; }

    int Count() const { return static_cast<int>(spare.size()); }
    std::unique_ptr<T> GetNew() {
        if (spare.empty()) spare.push_back(std::make_unique<T>());
        std::unique_ptr<T> object = std::move(spare.back());
        spare.pop_back();
        if constexpr (requires { object->CleanUp(); }) object->CleanUp();
        return object;
    }
    void GiveBack(std::unique_ptr<T> object) { spare.push_back(std::move(object)); }

private:
    static inline Kept<ResourcePool> shared{Lifetime::Scene};
    std::vector<std::unique_ptr<T>> spare;
};

// The same for objects that several threads take and give back.
template <class T>
class ThreadSafeConcurrentBagPool {
public:
    // The generator may be called by several threads at once.
    explicit ThreadSafeConcurrentBagPool(std::function<std::unique_ptr<T>()> objectGenerator)
        : generate(std::move(objectGenerator)) {
        if (!generate) throw std::invalid_argument("objectGenerator");
    }

    std::unique_ptr<T> GetNew() {
        std::unique_ptr<T> object = Take();
        if (!object) return generate();
        if constexpr (requires { object->CleanUp(); }) object->CleanUp();
        return object;
    }
    void GiveBack(std::unique_ptr<T> object) {
        std::lock_guard lock(mutex);
        spare.push_back(std::move(object));
    }

private:
    std::unique_ptr<T> Take() {
        std::lock_guard lock(mutex);
        if (spare.empty()) return nullptr;
        std::unique_ptr<T> object = std::move(spare.back());
        spare.pop_back();
        return object;
    }

    std::function<std::unique_ptr<T>()> generate;
    std::mutex mutex;
    std::vector<std::unique_ptr<T>> spare;
};

}  // namespace vobrk
