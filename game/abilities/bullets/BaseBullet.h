#pragma once
#include <memory>
#include <string>

#include "engine/base/StateTracker.h"
#include "game/battle/objects/CloneData.h"
#include "game/battle/skills/SkillUser.h"
#include "game/core/IPoolObj.h"
#include "game/lockstep/FastPhysicsTrigger.h"
#include "game/lockstep/OwnTimer.h"

namespace vobrk {

class BaseSkill;
class IBulletLook;
class MoveHelper;
class SerializeData;
enum class HitKind;
struct BulletConfigRow;
struct LvRaycastHitInfo2D;
struct SkillConfigRow;

// What a skill shoots. It flies as its row of BulletConfig says, hits with the skill's damage, uses skills of
// its own on the way, and goes back to its pool.
class BaseBullet : public SkillUser, public ICloneObj, public IFastPhysicsTriggerProcess, public IPoolObj {
public:
    BaseBullet();
    ~BaseBullet();

    const BulletConfigRow* row = nullptr;
    const SkillConfigRow* skillRow = nullptr;  // of the skill that shot it
    std::shared_ptr<BaseDamage> damage;        // from the same skill
    int skillIndex = 0;
    int holderIndex = 0;        // the shooter; 0: nobody
    int targetHolderIndex = 0;  // the target; 0: nobody
    FastPhysicsTrigger* fastPhysicsTrigger = nullptr;
    std::unique_ptr<MoveHelper> moveHelper;
    bool isDestroy = false;  // it has ended, but may stay until its skills are over

    void Init(const BaseCloneData& baseCloneData) override;

    // Masks and targets are the shooter's.
    int AttackLayerMask() const override;
    int AimLayerMask() const override;
    int FriendAttackLayerMask() const override;
    int FriendFindLayerMask() const override;
    bool IsTarget(int targetKind, const SceneObject* target, const ITargetHolder* targetHolder,
                  int selfHolderIndex) const override;

    std::vector<LvVector2> GetBeatBackDirectionArray(
        const std::vector<FastPhysicsItem*>& items) const override;
    virtual LvVector2 GetBeatBackDirection(const FastPhysicsItem& item) const;

    void OnFastPhysicsItemEnter(FastPhysicsItem& item, int32_t triggerIndex) override;
    void OnFastPhysicsItemStay(FastPhysicsItem& item, int32_t triggerIndex) override;
    void OnFastPhysicsItemExit(FastPhysicsItem& item, int32_t triggerIndex) override;

    virtual void Destroy(bool isBecauseOfLiveTime);

    void OnSyncedStart() override;
    void OnSyncedUpdate() override;
    void PoolStartImmediately() override { isDestroy = false; }
    void PoolStart() override {}
    void ResetObj() override;

protected:
    using Skills = std::vector<std::unique_ptr<BaseSkill>>;
    Skills skillArray;  // used on the way

    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void OnDestroy() override;

    // What some kinds of bullets do differently.
    virtual void Leave(
        bool isBecauseOfLiveTime);  // its end: back to the pool, now or when its skills are over
    virtual bool isStatic() const { return false; }
    virtual bool canCollideStaticObj() const { return true; }
    virtual bool IsSetMove() const { return true; }  // whether it changes course as its row says
    virtual void Begin();  // flies, or whatever it does; one that can't is destroyed
    virtual void InitSize();
    virtual void InitSkill();
    virtual void InitSkillTime();
    virtual void Move();
    virtual void OnHitStaticObj(const LvRaycastHitInfo2D* hitInfo);
    virtual void OnHit(SceneObject* object, const LvVector2& hitPoint, HitKind damageType,
                       PropertyHolder* hitHolder);
    virtual HitKind CanBeDamage(FastPhysicsItem& item);
    bool CanMeet(const FastPhysicsItem& item) const;
    HitKind MeantFor(const FastPhysicsItem& item) const;  // even if it was hit just now
    bool IsTimeToHit(const FastPhysicsItem& item);        // if true, it isn't time again for a while
    bool FliesOn(HitKind kind, const SceneObject& object) const;
    virtual LvVector2 CalculateHitPoint(const FastPhysicsItem& item, const LvVector2& moveDirection) const;

    Skills CreateSkillArray(const std::vector<std::string>& ids);
    static void RefreshSkillArraySkinRow(const Skills& skills, const SkinConfigRow* skinRow);

    SerializeData* data = nullptr;
    IBulletLook* look = nullptr;
    FP beginTime;
    FP beginHitTime;                    // from the start until it can hit
    FP hitDeltaTime = FP(3) * FP::EN1;  // for a bullet that flies on: until it can hit the same one again
    FP configDestroyTime;
    Skills onDestroySkillArray, onHitStaticObjSkillArray, onHitPropertySkillArray;
    LifeRef<SceneObject> attackMaskObj;  // the object whose masks it uses
    LifeRef<LvFollowTransform2D> launcherFollowTransform;
    int spreadDegree = 0;
    bool isDetermineSpreadDegree = false;  // true: exactly this much; false: at most
    FP addBulletSpeed;                     // what the shooter adds
    FP atLeastDestroyTime = -1;            // -1: nothing delays its end
    OwnTimer destroyTimer;
    int soundIndex = -1;

private:
    // Changes of course, as the row says. BulletCourse.cpp has them.
    void SetMoveChanges();
    void SetFirstMove();
    void MoveChange();
    void KeepHeading(int change);
    void TurnTo(int change, const PropertyHolder* target);  // none: keeps its heading
    void FindTarget(const LvVector2& size, std::function<void(PropertyHolder* nearest)> callBack);
    bool IsSword() const;  // a sword turns back and strikes again
    void StartYuJian();
    void YuJianStrike(const FastPhysicsItem& item);

    bool CheckHitAgain(const FastPhysicsItem& item);
    FP UseSkills(const Skills& skills);  // returns the time at which the last one is over

    int MaskOf(int (IAttackLayerMask::*mask)() const, int known) const;

    const IAttackLayerMask* attackMask = nullptr;
    struct Masks {
        int attack, aim, friendAttack, friendFind;
    } lastMasks{};  // used when the shooter is gone
    LvVector2 templateSize;
    std::vector<int> skillUseTimeArray;
    std::vector<FP> useSkillDeltaTime, nextUseSkillTimeArray;
    TrackableDictionary<int, FP> hitPropertyHolderIndexDic;  // when each one can be hit again
    int curHitTime = 0;
    int moveChangeIndex = 0;
    SyncTimer::Record moveChangeTimerIndex = std::make_shared<std::vector<int32_t>>();
    OwnTimer yuJianTimer;
    bool yuJianAttacking = false;
};

}  // namespace vobrk
