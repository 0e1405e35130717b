// Effects that know to which skill or hit they belong.
#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/view/parts/Animator.h"
#include "game/abilities/skills/HitSkill.h"
#include "game/app/MirrorRotation.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/tables/Skills.h"
#include "game/core/Angles.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/view/characters/AnimatorClips.h"
#include "game/view/weapons/SwingWeapons.h"

namespace vobrk {

namespace {

// Lasts as long as the charge.
class AccumlateEffect : public Component, public ICloneObj {
public:
    void Init(const BaseCloneData& data) override {
        auto* charge = dynamic_cast<const SkillContainerCloneData*>(&data);
        auto* animator = Owner()->GetComponentInChildren<Animator>(true);
        if (!charge || charge->effectType != 1 || !animator) return;
        Utils::SetAnimatorClipPlayTime(*animator, "accumlateSpeed",
                                       charge->skillContainer->accumlateTime.AsFloat(), "Accumlate");
    }
};
const Kinds<Component>::Of<AccumlateEffect> accumlateEffect;

// The spark on a victim. It points away from the attacker and moves with the victim.
class BaseMeleeHitEffect : public Component, public ICloneObj {
public:
    void Init(const BaseCloneData& data) override {
        auto* hit = dynamic_cast<const HitCloneData*>(&data);
        const FastPhysicsItem* victim = hit ? hit->damage->damageParam.beHurtCol.Get() : nullptr;
        followTra = victim ? victim->Owner() : nullptr;
        Follow();
        const LvTransform2D* attacker = victim ? hit->damage->damageParam.attackTransform2D.Get() : nullptr;
        const bool looksLeft = attacker && Owner()->Position().x < attacker->Owner()->Position().x;
        Vector2& scale = Owner()->Child(0)->localScale;
        scale.x = looksLeft ? -std::abs(scale.x) : std::abs(scale.x);
    }

private:
    void LateUpdate() override { Follow(); }
    void Follow() {
        if (followTra) Owner()->SetPosition(followTra->Position());
    }

    LifeRef<SceneObject> followTra;
};
const Kinds<Component>::Of<BaseMeleeHitEffect> baseMeleeHitEffect;

void SetUpright(SceneObject& picture, bool isUpright) {
    picture.localScale.y = std::copysign(picture.localScale.y, isUpright ? 1.0f : -1.0f);
}

// The picture of a blow. It is mirrored instead of being turned upside down.
class MirrorRotateAttEffect : public Component, public ICloneObj {
public:
    void Init(const BaseCloneData&) override {
        Utils::SetTransformRotationZAndAutoSetChildMirrorRotation(Owner()->Rotation(), Owner(),
                                                                  {Owner()->Child(0)});
    }
};
const Kinds<Component>::Of<MirrorRotateAttEffect> mirrorRotateAttEffect;

// Dust of a hammer's blow: it always flies upwards.
class HammerEffect : public MirrorRotateAttEffect {
public:
    void Init(const BaseCloneData& data) override {
        MirrorRotateAttEffect::Init(data);
        SceneObject* dust = Owner()->Child(0)->Child(0)->Child(0);
        dust->localRotation -= dust->Rotation();
    }
};
const Kinds<Component>::Of<HammerEffect> hammerEffect;

// Follows the direction of the blade.
class SwordAttEffect : public MirrorRotateAttEffect {
public:
    void Init(const BaseCloneData& data) override {
        MirrorRotateAttEffect::Init(data);
        if (const KnifeRenderController* knife = KnifeOf(dynamic_cast<const SkillCloneData*>(&data)))
            SetUpright(*Owner()->Child(0), !knife->isUp);
    }

private:
    static const KnifeRenderController* KnifeOf(const SkillCloneData* record) {
        if (!record || !record->holder || !dynamic_cast<HitSkill*>(record->skill)) return nullptr;
        const SkillContainer* container = record->skill->skillContainer;
        const EquipmentManager* equipment = record->holder->equipmentManager;
        if (!container || !container->skillHolder.isWeapon() || !equipment || !equipment->weapon)
            return nullptr;
        return equipment->weapon->GetComponent<KnifeRenderController>();
    }
};
const Kinds<Component>::Of<SwordAttEffect> swordAttEffect;

// Has one picture for a blow to the right, and shows its mirror image for all others.
class WolfAttEffect : public Component, public ICloneObj {
public:
    void Init(const BaseCloneData&) override {
        SetUpright(*Owner()->Find("Sprite"), Owner()->Rotation() == 0);
    }
};
const Kinds<Component>::Of<WolfAttEffect> wolfAttEffect;

// Eight pictures at the edge of the area that a blow reaches, counter-clockwise from the right.
class MonsterSnowAttEffect : public Component, public ICloneObj {
public:
    void Init(const BaseCloneData& data) override {
        auto* record = dynamic_cast<const SkillCloneData*>(&data);
        if (!record || !dynamic_cast<HitSkill*>(record->skill)) return;
        const float radius = static_cast<float>(record->skill->skillRow->Radius) / 1000;
        for (int i = 0; i < Owner()->ChildCount(); i++) {
            Owner()->Child(i)->localPosition = Utils::RotateByOrigin({radius, 0}, 45 * static_cast<float>(i));
        }
    }
};
const Kinds<Component>::Of<MonsterSnowAttEffect> monsterSnowAttEffect;

}  // namespace

}  // namespace vobrk
