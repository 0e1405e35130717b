#pragma once
#include "game/lockstep/FastPhysicsItem.h"

namespace vobrk {

// What a trigger reports to the components on its object and on the object's children. A component with
// several triggers recognises them by their indexes.
class IFastPhysicsTriggerProcess {
public:
    virtual ~IFastPhysicsTriggerProcess() = default;
    virtual void OnFastPhysicsItemEnter(FastPhysicsItem& item, int32_t triggerIndex) = 0;
    virtual void OnFastPhysicsItemStay(FastPhysicsItem& item, int32_t triggerIndex) = 0;
    virtual void OnFastPhysicsItemExit(FastPhysicsItem& item, int32_t triggerIndex) = 0;
};

// Casts its box in every tick, and reports which items came in, stayed and left. A moving trigger casts the
// whole way since the last tick, so that it misses nothing.
class FastPhysicsTrigger : public LockvaneBehaviour, public IPoolObj {
public:
    using Processes = std::vector<Ref<IFastPhysicsTriggerProcess>>;

    LvVector2 offset;
    LvVector2 size{1, 1};
    bool isStatic = false;
    bool isDisable = false;
    bool isRotate = false;  // turns with the object
    int32_t layerMask = 0;
    bool meetsCorpses = true;

    int32_t index() const { return _index; }
    LvVector2 pos() const { return _lastPos; }  // the box's centre a tick ago
    LvVector2 GetPos() const;                   // now
    void ForceSetProcessArray(Processes processes) { processArray = std::move(processes); }
    void Destroy();

    void OnSyncedStart() override;
    void OnSyncedLateUpdate() override;

    void PoolStartImmediately() override {}
    void PoolStart() override;
    void ResetObj() override { Destroy(); }

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;

private:
    using Items = std::vector<Ref<FastPhysicsItem>>;
    using Report = void (IFastPhysicsTriggerProcess::*)(FastPhysicsItem&, int32_t);

    void FastPhysicsCallBack(const std::vector<FastPhysicsItem*>& items);
    void Tell(Report report, const Items& items);
    void AllExit();

    int32_t _index = 0;
    bool isCast = false;  // since its object was last taken from the pool
    bool lastTickIsDisable = false;
    LvVector2 _lastPos, castPos;  // a tick ago, and where it was cast last
    Items stayItemList;
    Processes processArray;
};

}  // namespace vobrk
