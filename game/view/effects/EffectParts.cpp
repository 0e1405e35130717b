// What the templates of effects are put together from.
#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/view/parts/Animator.h"
#include "engine/world/FieldReader.h"
#include "engine/world/SerializeData.h"
#include "game/app/MirrorRotation.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/skills/SkillContainer.h"
#include "game/core/OrvelTimerManager.h"
#include "game/core/SerializeDataKey.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/view/characters/AnimatorClips.h"
#include "game/view/effects/ViewObjects.h"

namespace vobrk {

namespace {

// Gives its object back after a while.
class AutoDestroy : public Component, public IPoolObj {
public:
    void PoolStartImmediately() override {}
    void PoolStart() override { Begin(delayDestroyTime); }
    void ResetObj() override { OrvelTimerManager::Instance()->RemoveTimer(std::exchange(timerIndex, -1)); }

protected:
    void ReadFields(FieldReader& reader) override { reader.Read("delayDestroyTime", delayDestroyTime); }
    void Awake() override { PoolStart(); }

    void Begin(float seconds) {
        timerIndex = OrvelTimerManager::Instance()->SetTimer(
            [this] { ViewObjects::ReturnGameObject(Owner()); }, seconds, 1, 0, this);
    }

private:
    float delayDestroyTime = 1;
    int timerIndex = -1;
};
const Kinds<Component>::Of<AutoDestroy> autoDestroy;

// The same once its animation has been shown.
class AutoDestroyWhenFinishAnimation : public AutoDestroy {
public:
    void PoolStart() override {
        auto* animator = Owner()->GetComponentInChildren<Animator>(true);
        const AnimatorController::Clip* clip = animator ? animator->Current() : nullptr;
        Begin(clip ? clip->length : 0);
    }
};
const Kinds<Component>::Of<AutoDestroyWhenFinishAnimation> autoDestroyWhenFinishAnimation;

// Another effect comes with this one.
class AutoCreate : public Component, public IPoolObj, public ICloneObj {
public:
    void Init(const BaseCloneData& data) override {
        auto* skill = dynamic_cast<const SkillCloneData*>(&data);
        if (skill && created) created->localScale = created->localScale * skill->scale.AsFloat();
    }
    void PoolStartImmediately() override {}
    void PoolStart() override {
        auto* data = GetComponent<SerializeData>();
        const std::string* path = data ? data->FindValue(SerializeDataKey::AutoCreateKey) : nullptr;
        if (!path || path->empty()) return;
        created = ViewObjects::LoadSyncAndInstantiate(*path, Owner()->Position(), 0, GameObjectType::Effect);
    }
    void ResetObj() override { created = nullptr; }

protected:
    void Start() override { PoolStart(); }

private:
    Ref<SceneObject> created;
};
const Kinds<Component>::Of<AutoCreate> autoCreate;

// Another effect comes after it.
class AutoCreateWhenDestroy : public Component, public IPoolObj {
public:
    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override {
        auto* data = GetComponent<SerializeData>();
        const std::string* path =
            data ? data->FindValue(SerializeDataKey::AutoCreateWhenDestroyKey) : nullptr;
        if (path && !path->empty()) ViewObjects::LoadSyncAndInstantiate(*path, Owner()->Position());
    }
};
const Kinds<Component>::Of<AutoCreateWhenDestroy> autoCreateWhenDestroy;

// Keeps the time of a charge.
class AccumlateEffect : public Component, public ICloneObj {
public:
    void Init(const BaseCloneData& data) override {
        auto* charge = dynamic_cast<const SkillContainerCloneData*>(&data);
        auto* animator = Owner()->GetComponentInChildren<Animator>(true);
        if (!charge || charge->effectType != 1 || !animator) return;
        SetAnimatorClipPlayTime(*animator, "Accumlate", "accumlateSpeed",
                                charge->skillContainer->accumlateTime.AsFloat());
    }
};
const Kinds<Component>::Of<AccumlateEffect> accumlateEffect;

// The spark on whoever was hit: looks away from the attacker and stays with its victim.
class BaseMeleeHitEffect : public Component, public ICloneObj {
public:
    void Init(const BaseCloneData& data) override {
        auto* hit = dynamic_cast<const HitCloneData*>(&data);
        const FastPhysicsItem* victim = hit ? hit->damage->damageParam.beHurtCol.Get() : nullptr;
        if (!victim) return;
        followTra = victim->Owner();
        Follow();
        const LvTransform2D* attacker = hit->damage->damageParam.attackTransform2D.Get();
        const bool looksLeft = attacker && Owner()->Position().x < attacker->Owner()->Position().x;
        Vector2& scale = Owner()->Child(0)->localScale;
        scale.x = looksLeft ? -std::abs(scale.x) : std::abs(scale.x);
    }

private:
    void LateUpdate() override { Follow(); }
    void Follow() {
        if (followTra) Owner()->SetPosition(followTra->Position());
    }

    Ref<SceneObject> followTra;
};
const Kinds<Component>::Of<BaseMeleeHitEffect> baseMeleeHitEffect;

// A blow's picture, which never stands on its head.
class MirrorRotateAttEffect : public Component, public ICloneObj {
public:
    void Init(const BaseCloneData&) override {
        Utils::SetTransformRotationZAndAutoSetChildMirrorRotation(Owner()->Rotation(), Owner(),
                                                                  {Owner()->Child(0)});
    }
};
const Kinds<Component>::Of<MirrorRotateAttEffect> mirrorRotateAttEffect;

}  // namespace

}  // namespace vobrk
