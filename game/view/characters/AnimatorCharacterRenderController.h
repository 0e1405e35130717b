#pragma once
#include "engine/base/Routine.h"
#include "game/view/characters/AnimatorParam.h"
#include "game/view/characters/BaseCharacterRenderController.h"
#include "game/view/map/SpriteRendererSortingLayer.h"

namespace vobrk {

struct SkillConfigRow;
struct SkillContainerConfigRow;

// The usual character. An animator shows what it does, timed by the design tables, and a shadow under its
// feet tells friend from foe. CharacterSkills.cpp has how skills look, CharacterAim.cpp the part that turns
// towards its target, and CharacterShadow.cpp the shadow.
class AnimatorCharacterRenderController : public BaseCharacterRenderController {
public:
    static constexpr float SetGreyTimeWhenDie = 1.4f;

    virtual void AddOrChangeShadow();  // its camp may have changed

    void Frozen();
    void Unfrozen() override;
    void ToNextStage() override;
    void WindUp(int skillIndex, FP seconds) override;

    // Lets the body move along with a weapon's skill. `paramName` names one of the body's own skills,
    // "Skill3".
    void AddWeaponUseListener(const std::string& eventName, const std::string& paramName,
                              const std::string& skillContainerId);
    void ClearWeaponUseListener(const std::string& eventName) { RemoveListener(eventName); }

    void InitAfterPropertyHolderStart() override;
    void InitAfterPropertyHolderStartNextFrame() override;
    void OnCharacterDead() override;
    void OnCharacterReborn() override;
    void OnCharacterDestroy() override;
    void Transform(const TransformRowData& transformRowData, bool isShouldSave) override;
    void SetPlayerLight() override;

    void PoolStartImmediately() override;
    void PoolStart() override;
    void ResetObj() override;

protected:
    // setDisactiveWhenChangeAnimationObjArray
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnHurt(const DamageParam& damageParam, int truelyDamageNum) override;
    void OnResetSpriteRenderer() override;
    void OnControllerChange() override;

    virtual void OnUseSkill(const SkillContainerConfigRow& row, int container, bool isAccumlate, int index);
    virtual void OnStartAccumlate(const SkillContainerConfigRow& row, int container);
    virtual void OnPickUpWeapon();
    void SetAnimatorParam(int param, size_t layer);
    virtual std::string ShadowPath() const;
    void DestroyShadow();

    Ref<SceneObject> playerShadow;

private:
    // One for each layer of the animator.
    struct Layer {
        int curSetSkillParam = AnimatorParam::Idle;
        float useSkillAnimationEndTime = 0, beHitAnimationEndTime = 0;
        bool isAccumlate = false;  // it is charging a skill
    };

    void ShowBegin();
    int StateOf(const Layer& layer) const;
    int RestLong(int param);
    void ShowDead();
    void ShowFall();
    void OnSpeedChange();

    void OnAnimationEvent(int code);
    void AimTargetSet();
    void AimTargetReset();
    void FollowAimTarget();

    void ListenToSkills(const std::string& skillHolderId);
    std::optional<size_t> LayerWith(const std::string& clip, const std::string& speed, float seconds) const;
    bool ShowSkill(const SkillConfigRow& skill, int container, int step, bool isAccumlate);
    void OnEndAccumalte();

    void OnAim(PropertyHolder* holder);

    void ShowWeapon(bool isShow);

    std::vector<Layer> layers;
    float runAnimatorStateTime = 0;  // until then the body appears
    bool isStopRunAnimtor = false;   // frozen, or moved by a skill
    int setGreyTimerIndex = -1;

    bool hasSpecialIdle = false, inSpecialIdle = false;
    float specialIdleStartDelay = 0, specialIdleStartTime = 0;

    // This part turns towards the target while a skill is shown.
    SceneObject* aimTargetRenderTra = nullptr;
    bool isAimTargetSet = false;
    struct {
        int param = AnimatorParam::Idle;
        size_t layer = 0;
    } aimTargetSetParam;  // the skill that was shown last

    std::vector<Ref<SceneObject>> setDisactiveWhenChangeAnimationObjArray;  // shown only in one state
};

}  // namespace vobrk
