#pragma once
#include <typeindex>
#include <vector>

namespace vobrk {

// What a component does at each step of the lockstep, when that behaviour comes from outside of its class.
class KelvoForLockvane {
public:
    virtual ~KelvoForLockvane() = default;
    virtual void Awake() = 0;
    virtual void OnSyncedStart() = 0;
    virtual void OnPreSyncedUpdate() = 0;
    virtual void OnSyncedUpdate() = 0;
    virtual void OnSyncedLateUpdate() = 0;
    virtual void PoolStartImmediately() = 0;
    virtual void PoolStart() = 0;
    virtual void ResetObj() = 0;
};

// The interfaces that such behaviour may fill. The game itself loads none: it runs only its own code.
struct AdditionalBridge {
    static const std::vector<std::type_index> bridge;
};

}  // namespace vobrk
