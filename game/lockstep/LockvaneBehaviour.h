#pragma once
#include "engine/world/SceneObject.h"
#include "game/lockstep/LvPlayerInfo.h"

namespace vobrk {

class LvCollider2D;
class LvRigidBody2D;
class LvTransform2D;

// Base of every component that takes part in the simulation. It holds fixed-point
// state only and uses these hooks instead of the engine's frame hooks: they run in
// the same ticks and in the same order on every machine.
class LockvaneBehaviour : public Component {
public:
    static constexpr int32_t NobodysIndex = -10;

    // Both belong to the simulation, unlike the component's own switches: they are the same on every client.
    bool managed = false;   // it has been registered before
    bool disabled = false;  // no hook runs

private:
    friend class SyncedBehaviours;

    // These fields are next to the component's own switches, since each tick reads them together for all
    // components.
    bool hasHook = true;     // whether it has the hook that was called last
    bool isResting = false;  // whether that hook has nothing to do for now
    // Each bit stands for a hook that is called in every tick.
    uint8_t hooks = 0b1111;   // those that it may have
    uint8_t listedHooks = 0;  // hooks that will be called
    int32_t turn = 0;         // its place in the order of calling; 0: it has none yet
    mutable Ref<LvTransform2D> _lvTransform2D;

public:
    // The id of the owner, whose input is current while the hooks run. Before the component is registered, it
    // is the owner's place in the list of players.
    int32_t ownerIndex = -1;
    std::shared_ptr<LvPlayerInfo> owner = NobodysInfo();  // before it is registered
    std::shared_ptr<LvPlayerInfo> localOwner;
    int32_t numberOfPlayers = 0;

    bool isLocalPlayer() const { return owner && localOwner && owner->id == localOwner->id; }

    // The components that give the object its place in the simulation. Null if it has no such component.
    LvTransform2D* lvTransform2D() const;
    LvRigidBody2D* lvRigidBody2D() const;
    LvCollider2D* lvCollider2D() const;

    // Calls resting hooks again from now on.
    void WakeHooks() {
        if (listedHooks != hooks) EnlistHooks();
    }

    virtual void OnSyncedStart() {}
    virtual void OnSyncedStartLocalPlayer() {}
    virtual void OnGamePaused() {}
    virtual void OnGameUnPaused() {}
    virtual void OnGameEnded() {}

protected:
    // Call this in a hook of every tick, if that hook will never have anything to do.
    void EndHook() { hasHook = false; }
    // Call this in such a hook if it has nothing to do until WakeHooks, or until a pool brings the object
    // back.
    void RestHook() { isResting = true; }

    mutable Ref<LvCollider2D> _lvCollider2D;  // for components whose collider is on another object

private:
    static const std::shared_ptr<LvPlayerInfo>& NobodysInfo();
    void EnlistHooks();

    // Called in every tick. Private so that no override can call these: they run only for a component without
    // such a hook, which is called once and then never again.
    virtual void OnPreSyncedUpdate() { EndHook(); }
    virtual void OnSyncedUpdate() { EndHook(); }
    virtual void OnSyncedLateUpdate() { EndHook(); }
    virtual void OnSyncedInput() { EndHook(); }  // of the local player's: write into LockvaneInput

    mutable Ref<LvRigidBody2D> _lvRigidBody2D;
};

}  // namespace vobrk
