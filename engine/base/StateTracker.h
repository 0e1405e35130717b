#pragma once
#include <stack>
#include <vector>

#include "engine/base/OrderedMap.h"

namespace vobrk {

// Simulation code says here which of its members make up its state. No scene
// turns the tracker on: a client that joins late simulates the ticks it missed.
class StateTracker {
public:
    template <class T>
    static void AddTracking(const T&) {}
    template <class T>
    static void ChangeStateAttackObj(const T&) {}
    template <class T>
    static void BeforeDestroyGameObject(const T&) {}
    static void CleanUp() {}
};

template <class T>
using TrackableList = std::vector<T>;
template <class T>
using TrackableStack = std::stack<T>;
template <class T>
using TrackableHashSet = OrderedSet<T>;
template <class Key, class T>
using TrackableDictionary = OrderedMap<Key, T>;

}  // namespace vobrk
