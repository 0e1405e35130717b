#pragma once
#include "game/lockstep/LockvaneBehaviour.h"

namespace vobrk {

class PropertyHolder;

// A component of a battle entity.
class GameBehaviour : public LockvaneBehaviour {
public:
    PropertyHolder* propertyHolder = nullptr;  // the entity, on the same object; there may be none
    void ReSetHolder();                        // after the entity was replaced

protected:
    void Awake() override { ReSetHolder(); }
    void OnDestroy() override { propertyHolder = nullptr; }
};

}  // namespace vobrk
