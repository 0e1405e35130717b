#pragma once
#include "game/lockstep/BehaviorTree.h"
#include "game/lockstep/FastPhysicsTrigger.h"
#include "game/lockstep/LvPhysics2D.h"

namespace vobrk {

// Whom bullets and traps hurt.
class Fighter : public LockvaneBehaviour, public ILockvaneCollideProcess {
public:
    int32_t health = 100;

    int32_t Index() const { return item->index(); }
    void Hurt(int32_t damage);

    void OnSyncedStart() override;
    void OnSyncedCollisionEnter(const LvCollision2D& collision) override;
    void OnSyncedCollisionExit(const LvCollision2D& collision) override;

protected:
    void Awake() override;
    virtual void Die() = 0;
    int EnemyMask() const;  // of the other camp

    FastPhysicsItem* item = nullptr;
};

// Looks around with casts, finds its way, and does what its tree says.
class Soldier : public Fighter {
public:
    LvVector2 Place() const;
    bool SeesEnemy() const { return bool(enemy); }
    bool HasWay() const { return next < way.size(); }
    void Strike();
    bool Walk();  // false at its end
    void AskForWay();

    void OnSyncedStart() override;
    void OnPreSyncedUpdate() override;
    void OnSyncedUpdate() override;

private:
    void Die() override;
    void LookAround();

    Ref<FastPhysicsItem> enemy;
    std::vector<LvVector2> way;
    size_t next = 0;
    int32_t number = 0;
    int32_t pause = 0;  // ticks until the next strike
};

class SoldierTree : public BehaviorTree {
public:
    Soldier* soldier = nullptr;

protected:
    void Awake() override { soldier = GetComponent<Soldier>(); }
};

// A player's: the input record moves it.
class Hero : public Fighter {
public:
    void OnSyncedStart() override;
    void OnSyncedInput() override;
    void OnSyncedUpdate() override;

private:
    void Die() override;
};

class Bullet : public LockvaneBehaviour, public IFastPhysicsTriggerProcess {
public:
    void OnSyncedStart() override;
    void OnPreSyncedUpdate() override;
    void OnFastPhysicsItemEnter(FastPhysicsItem& item, int32_t triggerIndex) override;
    void OnFastPhysicsItemStay(FastPhysicsItem&, int32_t) override {}
    void OnFastPhysicsItemExit(FastPhysicsItem&, int32_t) override {}

private:
    int32_t timer = 0;
};

// An area that hurts now and then whoever stands in it.
class Trap : public LockvaneBehaviour, public IFastPhysicsTriggerProcess {
public:
    void OnSyncedUpdate() override;
    void OnFastPhysicsItemEnter(FastPhysicsItem& item, int32_t triggerIndex) override;
    void OnFastPhysicsItemStay(FastPhysicsItem& item, int32_t triggerIndex) override;
    void OnFastPhysicsItemExit(FastPhysicsItem& item, int32_t triggerIndex) override;
};

// Puts a body where the grid beside it is blocked.
class Walls : public Component {
    void Awake() override;
};

}  // namespace vobrk
