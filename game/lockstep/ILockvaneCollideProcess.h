#pragma once
#include <array>

#include "engine/base/LvVector2.h"
#include "engine/base/Ref.h"

namespace vobrk {

class LvCollider2D;
class LvRigidBody2D;
class LvTransform2D;
class SceneObject;

struct LvContactPoint2D {
    LvVector2 point;
    LvVector2 normal;
};

// What an object learns about another one that it touches. References are empty if that one has been
// destroyed since.
struct LvCollision2D {
    std::array<LvContactPoint2D, 1> contacts;
    Ref<LvCollider2D> collider;
    Ref<SceneObject> gameObject;
    Ref<LvRigidBody2D> rigidbody;
    Ref<LvTransform2D> transform;
    LvVector2 relativeVelocity;  // the other one's speed, seen from this object
};

// For components that react when their object touches something. They are told before the next tick, in the
// same order on every client. It is a trigger if one of the two objects lets others pass.
class ILockvaneCollideProcess {
public:
    virtual ~ILockvaneCollideProcess() = default;
    virtual void OnSyncedCollisionEnter(const LvCollision2D&) {}
    virtual void OnSyncedCollisionStay(const LvCollision2D&) { hearsStay[0] = false; }
    virtual void OnSyncedCollisionExit(const LvCollision2D&) {}
    virtual void OnSyncedTriggerEnter(const LvCollision2D&) {}
    virtual void OnSyncedTriggerStay(const LvCollision2D&) { hearsStay[1] = false; }
    virtual void OnSyncedTriggerExit(const LvCollision2D&) {}

private:
    friend class Physics2DWorldManager;
    // For collisions and triggers: whether to call the Stay hook. Becomes false when only the base's empty
    // hook was called.
    std::array<bool, 2> hearsStay{true, true};
};

}  // namespace vobrk
