#include "engine/base/Kinds.h"
#include "engine/view/parts/Animator.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/FieldReader.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/core/EventName.h"
#include "game/core/OrvelTimerManager.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/view/characters/AnimatorClips.h"
#include "game/view/sprites/SaveAnimatorParam.h"
#include "game/view/weapons/BaseWeaponRenderController.h"

namespace vobrk {

namespace {

// A weapon whose animator shows both skills. Clips and triggers have these names, and those for later steps
// of a row have a number at the end.
struct SkillClips {
    std::string_view use, startAccumlate, endAccumlate, charge, speed, chargeSpeed;
    int steps;
};
constexpr SkillClips attackClips{"NormalAttack",
                                 "AccumlateStart",
                                 "AccumlateEnd",
                                 "AccumlateAttack",
                                 "NormalAttackSpeed",
                                 "AccumlateAttack2Speed",
                                 6};
constexpr SkillClips skillClips{"NormalSkill",
                                "AccumlateSkillStart",
                                "AccumlateSkillEnd",
                                "AccumlateSkill",
                                "NormalSkillSpeed",
                                "AccumlateSkill2Speed",
                                2};

class AnimatorWeaponRenderController : public BaseWeaponRenderController {
public:
    void RefreshAnimation() override {
        if (!animator) return;
        FitClips(attackClips, SwingTime(), *weapon->skillContainer);
        const SkillContainer* skill = Skill();
        if (!skill) return;
        const auto* interval = skill->attackIntervalSkillCondition;
        const FP time = interval ? interval->limitAttackDeltaTime : FP();
        FitClips(skillClips, AnimationTime(skillAnimatorTime2, time), *skill);
    }

    void OnSyncedStart() override {
        BaseWeaponRenderController::OnSyncedStart();
        if (!animator) return;
        const SkillContainer& attack = *weapon->skillContainer;
        ListenToCharge(attackClips, attack);
        if (hideWeaponWhenAttack) {
            Listen(attack.NameOf(EventName::GameEvent::OnSkillContainerStart), [this] {
                Trigger(attackClips.use);
                isOnlyTwoSide = false;
            });
            Listen(attack.NameOf(EventName::GameEvent::OnSkillContainerEnd), [this] {
                Trigger("Stop");
                isOnlyTwoSide = true;
            });
        }
        const SkillContainer* skill = Skill();
        if (!skill) return;
        ListenToCharge(skillClips, *skill);
        AddListener(skill->NameOf(EventName::GameEvent::OnSkillContainerUse),
                    Listener<bool, int>([this](bool, int index) {
                        if (Skill()) Use(skillClips, *Skill(), multiSegmentSkill ? index : 0);
                    }));
    }

    void Stop() override {
        Trigger("Stop");
        if (weaponSpriteSortingLayer)
            weaponSpriteSortingLayer->GetComponent<SpriteRenderer>()->sprite = originalSprite;
        CloseAccumlateReadyObj();
    }

protected:
    // animator, accumlateReadyObj, hideWeaponWhenAttack, multiSegmentAttack, multiSegmentSkill,
    // skillAnimatorTime2
    void ReadFields(FieldReader& reader) override {
        BaseWeaponRenderController::ReadFields(reader);
        reader.Read("animator", animator);
        reader.Read("accumlateReadyObj", accumlateReadyObj);
        reader.Read("hideWeaponWhenAttack", hideWeaponWhenAttack);
        reader.Read("multiSegmentAttack", multiSegmentAttack);
        reader.Read("multiSegmentSkill", multiSegmentSkill);
        reader.Read("skillAnimatorTime2", skillAnimatorTime2);
    }
    void Awake() override {
        BaseWeaponRenderController::Awake();
        if (accumlateReadyObj) accumlateReadyObj->SetActive(false);
        if (weaponSpriteSortingLayer)
            originalSprite = weaponSpriteSortingLayer->GetComponent<SpriteRenderer>()->sprite;
    }
    void OnFire(bool, int index) override {
        Use(attackClips, *weapon->skillContainer, multiSegmentAttack ? index : 0);
    }

private:
    const SkillContainer* Skill() const {
        return weapon->hasSpecialSkill() ? weapon->skillHolder->skillContainerArray[1].get() : nullptr;
    }
    void Trigger(std::string_view name) {
        if (animator) animator->SetTrigger(Animator::StringToId(name));
    }
    float Length(std::string_view clip) const { return Utils::GetAnimatorClipPlayTime(*animator, clip); }

    void SetPlayTime(std::string_view speed, float seconds, std::string_view clip) {
        if (!Utils::SetAnimatorClipPlayTime(*animator, speed, seconds, clip)) return;
        const int id = Animator::StringToId(speed);
        if (auto* saved = animator->GetComponent<SaveAnimatorParam>()) {
            saved->SaveParam(id, animator->GetFloat(id));
        }
    }

    // A charge has three clips: the weapon goes up, stays up and comes down.
    void FitClips(const SkillClips& clips, float seconds, const SkillContainer& container) {
        SetPlayTime(clips.speed, seconds, clips.use);
        const float accumlateTime = container.accumlateTime.AsFloat();
        if (accumlateTime <= 0) return;
        const float speed = animator->GetFloat(Animator::StringToId(clips.speed));
        auto part = [&](int number) { return speed * Length(Text("{0}{1}", clips.charge, number)); };
        SetPlayTime(clips.chargeSpeed, accumlateTime - part(1) - part(3), Text("{0}2", clips.charge));
    }

    // A weapon that charges strikes when the player releases it.
    void Use(const SkillClips& clips, const SkillContainer& container, int index) {
        if (LockvaneManager::IsReconnecting()) return;
        if (container.accumlateTime > 0) {
            Trigger(clips.endAccumlate);
            return CloseAccumlateReadyObj();
        }
        Trigger(index >= 1 && index <= clips.steps ? Text("{0}{1}", clips.use, index)
                                                   : std::string(clips.use));
    }
    void ListenToCharge(const SkillClips& clips, const SkillContainer& container) {
        if (container.accumlateTime <= 0) return;
        Listen(container.NameOf(EventName::GameEvent::OnStartAccumlate),
               [this, &clips, seconds = container.accumlateTime] {
                   Trigger(clips.startAccumlate);
                   OpenAccumlateReadyObj(seconds.AsFloat());
               });
    }

    void OpenAccumlateReadyObj(float waitTime) {
        if (!accumlateReadyObj) return;
        CloseAccumlateReadyObj();
        showAccumlateReadyObjTimeIndex = OrvelTimerManager::Instance()->SetTimer(
            [this] { accumlateReadyObj->SetActive(true); }, waitTime, 1, 0, this);
    }
    void CloseAccumlateReadyObj() {
        if (!accumlateReadyObj) return;
        OrvelTimerManager::Instance()->RemoveTimer(std::exchange(showAccumlateReadyObjTimeIndex, -1));
        accumlateReadyObj->SetActive(false);
    }

    Ref<Animator> animator;
    Ref<SceneObject> accumlateReadyObj;  // shown when it is fully charged
    bool hideWeaponWhenAttack = false, multiSegmentAttack = false, multiSegmentSkill = false;
    int showAccumlateReadyObjTimeIndex = -1;
    float skillAnimatorTime2 = 0;
    std::shared_ptr<const Sprite> originalSprite;
};
const Kinds<Component>::Of<AnimatorWeaponRenderController> registered;

}  // namespace

}  // namespace vobrk
