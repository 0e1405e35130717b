#include "game/lockstep/LockvaneBehaviour.h"

#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/LvCollider2D.h"
#include "game/lockstep/LvRigidBody2D.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

namespace {

template <class T>
T* FindOnce(const Component& component, Ref<T>& found) {
    if (!found) found = component.GetComponent<T>();
    return found.Get();
}

}  // namespace

const std::shared_ptr<LvPlayerInfo>& LockvaneBehaviour::NobodysInfo() {
    static const auto nobody = std::make_shared<LvPlayerInfo>();
    return nobody;
}

void LockvaneBehaviour::EnlistHooks() { LockvaneManager::Wake(*this); }

LvTransform2D* LockvaneBehaviour::lvTransform2D() const { return FindOnce(*this, _lvTransform2D); }
LvRigidBody2D* LockvaneBehaviour::lvRigidBody2D() const { return FindOnce(*this, _lvRigidBody2D); }
LvCollider2D* LockvaneBehaviour::lvCollider2D() const { return FindOnce(*this, _lvCollider2D); }

}  // namespace vobrk
