#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/LvVector2.h"
#include "engine/base/OrderedMap.h"
#include "game/battle/objects/CloneData.h"
#include "game/core/IPoolObj.h"
#include "game/core/LayerUtil.h"
#include "game/lockstep/LockvaneBehaviour.h"

namespace vobrk {

class FastPhysicsItem;
enum class HitKind;

// A shape, on a child of a damage area. `size.x` is the radius of a circle or sector, `size.y` the sector's
// angle.
class DamageAreaArea : public Component {
public:
    enum class AreaType { Circle, Rectangle, Sector };  // templates store the numbers

    LvFollowTransform2D* followTransform2D = nullptr;
    AreaType areaType = AreaType::Circle;
    LvVector2 size;

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
};

// Made by a skill. After a warning it strikes everything within its shape, except for what stands in a safe
// place. It repeats that until its time is up, each time with another group of safe places.
class DamageArea : public LockvaneBehaviour, public ICloneObj, public IAttackLayerMask, public IPoolObj {
public:
    // For the view; groups are counted from 0.
    std::function<void(int group)> onWarning, onDamage;
    std::function<void()> onDestroy;

    bool isDestroy = false;  // is back in its pool

    void Init(const BaseCloneData& cloneData) override;

    // These come from its maker, who may be gone by now.
    int AttackLayerMask() const override { return masks.attack; }
    int AimLayerMask() const override { return masks.aim; }
    int FriendAttackLayerMask() const override { return masks.friendAttack; }
    int FriendFindLayerMask() const override { return masks.friendFind; }
    bool IsTarget(int targetKind, const SceneObject* target, const ITargetHolder* targetHolder,
                  int selfHolderIndex) const override;

    void OnSyncedStart() override;
    void PoolStartImmediately() override;
    void PoolStart() override {}
    void ResetObj() override {}

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;

private:
    using Items = std::vector<FastPhysicsItem*>;

    void StartWarningAndCast(FP warning, FP castDelay);
    void Warning();
    void Cast();
    void CastShape(const DamageAreaArea& area, void (DamageArea::*answer)(const Items&));
    void OnDamageAreaCast(const Items& items);
    void OnSafeAreaCast(const Items& items);
    void CountCast();
    void OnDamage();
    HitKind CanBeDamage(const FastPhysicsItem& item) const;
    LvVector2 GetBeatBackDirection(const FastPhysicsItem& item) const;
    void Destroy();

    std::vector<std::vector<DamageAreaArea*>> safeAreaGroups;
    Ref<DamageAreaArea> damageArea;
    FP warningTime = 1, intervalWarningTime;  // before the first strike, and before each other one
    FP duration, intervalTime, destroyDelayTime;
    bool isRandomSafeArea = false;

    int index = 0;
    const SkillConfigRow* skillRow = nullptr;
    std::shared_ptr<BaseDamage> damage;
    LifeRef<PropertyHolder> holder;
    struct {
        int attack = 0, aim = 0, friendAttack = 0, friendFind = 0;
    } masks;
    LifeRef<SceneObject> attackMaskObj;

    bool destroyFlag = false;    // the last strike is being computed
    int safeAreaGroupIndex = 0;  // the group that is safe at the next strike
    int castGroupIndex = 0;      // the group that was safe at the last strike
    int castTime = 0, needCastTime = 0;
    OrderedMap<FastPhysicsItem*, bool> castItemDic;  // false: in a safe place
    FP endTime;
};

}  // namespace vobrk
