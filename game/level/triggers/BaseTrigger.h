#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/battle/drops/Protection.h"
#include "game/battle/entity/EntityLife.h"
#include "game/battle/entity/MiniMapItem.h"
#include "game/level/triggers/TriggerAction.h"
#include "game/level/triggers/TriggerMechanism.h"
#include "game/lockstep/LockvaneBehaviour.h"

namespace vobrk {

class FastPhysicsItem;
class SerializeData;
class PropertyHolder;
class BuilderCreateSerializeData;
class SizeSerialize;
class TriggerManager;

// Something in a level that an entity sets off: a chest, a switch, a gate, a place. Its action says what
// happens then, and its mechanism how it is set off. Each trigger's name is unique in its level.
class BaseTrigger : public LockvaneBehaviour,
                    public IShoppingProtect,
                    public IThrowForSinglePlayer,
                    public IMiniMapItem,
                    public IListenDestroy,
                    public IDestroy {
public:
    BaseTrigger();
    ~BaseTrigger();

    // Set by the level; times in seconds.
    TriggerWay triggerWay = TriggerWay::PlayerInteract;
    TriggerType triggerType = TriggerType::CreateWarpGate;
    FP triggerDelayTime;        // before its action
    FP triggerCoolingTime;      // before it can be set off again
    FP triggerDelayActiveTime;  // after its start, before it can be set off
    FP triggerAutoDestroyTime;  // after its start, before it disappears; 0: never
    int forHolderType = 0;      // 1: only players set it off, 2: only others
    std::string miniMapItemSpritePath;
    Ref<SceneObject> pickUpShowPos;  // where the hint to use it is shown; null: at the trigger itself
    Ref<SizeSerialize> forecePutPlayerTogetherSizeSerialize;  // players outside of it are fetched
    std::vector<Ref<BaseTrigger>> dependTrigger;              // goes off only together with one of these

    SerializeData* serializeData = nullptr;  // may be null, like the next two
    FastPhysicsItem* fastPhysicsItem = nullptr;
    BuilderCreateSerializeData* builderCreateSerializeData() const;
    std::string FindValue(std::string_view key) const;  // from that; empty if there is none

    // For the view.
    std::function<void()> onTrigger, onSyncedStart;
    std::function<void()> onDisappear;                              // players leave through this gate
    std::function<void(bool canTrigger)> onPlayerCanTriggerChange;  // true while anybody can use it

    const ITriggerMechanism* Mechanism() const { return triggerMechanism.get(); }

    FP canTriggerTime;  // not before this time
    bool isDestroy = false;

    virtual bool Trigger(PropertyHolder& holder);  // returns whether that set it off
    virtual bool CanTrigger(PropertyHolder& holder);
    virtual bool CanPickUp(const PropertyHolder& holder) const;  // whether a player's hand may pick it out
    // `hasWalkedIn` is false for somebody who stood there already but didn't look around.
    virtual void OnHolderEnterTrigger(PropertyHolder& holder, bool hasWalkedIn);
    virtual void OnPlayerLeaveTrigger(PropertyHolder& holder);
    bool HasInside(const PropertyHolder& holder) const;  // false if it isn't set off by standing inside
    // Says whether this entity has picked it out to be used.
    void OnPlayerCanTriggerChange(const PropertyHolder& holder, bool canTrigger);
    void SetTriggerEnable(bool isEnable);
    void Destroy() override;

    Vector2 GetWorldPos() const override { return Owner()->Position(); }
    std::string GetMiniMapSprite() const override;  // empty for a chest that only another player can see

    void OnSyncedStart() override;
    void OnSyncedUpdate() override;

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void OnDestroy() override;

    virtual void OnTrigger(PropertyHolder& holder);
    virtual void PutPlayerTogetherWhenTrigger(PropertyHolder& holder);
    void CountTimeInside();                            // each tick, if entities set it off by standing in it
    void Disable();                                    // nobody can reach it any more
    void Later(FP delay, std::function<void()> work);  // does nothing if the trigger is destroyed by then

private:
    void FollowChangedObjects(std::string_view key);

    std::unique_ptr<ITriggerMechanism> triggerMechanism;  // both are null before its start and after its end
    ITriggerAction* triggerAction = nullptr;
    Ref<TriggerManager> level;  // has `triggerAction`
    std::vector<Ref<BaseTrigger>> triggerTogetherTrigger;
    std::vector<int> pickedOutBy;
    int triggerTick = -1;  // when it started or went off last
};

// --- TriggerKinds.cpp

// Goes off once. After a reset it can go off again.
class OnceTrigger : public BaseTrigger {
public:
    bool Trigger(PropertyHolder& holder) override;
    bool CanTrigger(PropertyHolder& holder) override;
    virtual void ResetTrigger(FP delay);

    std::function<void(const std::string& animation)> onReset;  // for the view
};

// Goes off when somebody comes, but not again while they stay.
class OnEnterTrigger : public BaseTrigger {
public:
    bool CanTrigger(PropertyHolder& holder) override;

protected:
    void ReadFields(FieldReader& reader) override;

private:
    FP triggerTimeOutTime = 1;
    FP canTriggerTimeInner;
};

class SwitchTrigger : public BaseTrigger {
public:
    bool isOn = false;

protected:
    void ReadFields(FieldReader& reader) override;
    void OnTrigger(PropertyHolder& holder) override;

private:
    bool once = true;
};

// Switches objects on, some time after its start.
class DelayTrigger : public LockvaneBehaviour {
public:
    std::vector<Ref<SceneObject>> objectArray;
    FP delayTime;

    void OnSyncedStart() override;

protected:
    void ReadFields(FieldReader& reader) override;
};

}  // namespace vobrk
