#pragma once
#include <array>
#include <string>

#include "game/battle/entity/EntityLife.h"
#include "game/level/spawn/AimToTarget.h"
#include "game/level/spawn/ObjChange.h"
#include "game/lockstep/LockvaneBehaviour.h"

namespace vobrk {

class BuilderCreateSerializeData;

// Lets monsters appear, again and again until its end. Code that waits for the end is told of each monster.
class BaseBornItem : public LockvaneBehaviour,
                     public IListenDestroy,
                     public IDestroy,
                     public IObjChangeForTimeline {
public:
    void Destroy() override;  // the monsters stay

    void OnSyncedStart() override;
    void OnSyncedUpdate() override;

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;

    virtual void Born() = 0;
    virtual void OnBornTime() { Born(); }  // the time of the next wave is set before this

    std::string FindValue(std::string_view key) const;  // from the data of its object; empty if there is none
    void OnCreate(SceneObject& object);

    // Where several monsters stand around one place, in this order and in units of their size.
    static const std::array<LvVector2, 8> AddNumPosOffsetMul;

    LvFollowTransform2D* followTra = nullptr;
    Ref<AimToTarget> aimToTarget;  // may be null
    FP bornRotate;

    // In seconds. Times count from the beginning of play.
    FP nextBornTime, interval;
    FP destroyTime = -1;       // -1: no end
    bool isStopUpdate = true;  // not started, stopped by a wrong row, or only waiting for its end

private:
    bool isCalledOnCreateObj = false;
};

}  // namespace vobrk
