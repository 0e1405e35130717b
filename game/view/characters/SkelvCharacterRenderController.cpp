#include "engine/base/Kinds.h"
#include "engine/view/parts/Animator.h"
#include "engine/view/parts/Skeleton.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/FieldReader.h"
#include "engine/world/SerializeData.h"
#include "game/battle/entity/BaseStateManager.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/SceneObjects.h"
#include "game/config/tables/SkillHolders.h"
#include "game/core/ComponentUtils.h"
#include "game/core/EventName.h"
#include "game/core/OrvelTimerManager.h"
#include "game/core/ParceloManager.h"
#include "game/view/characters/AnimatorClips.h"
#include "game/view/characters/AnimatorParam.h"
#include "game/view/characters/AnimatorParamName.h"
#include "game/view/characters/BaseCharacterRenderController.h"
#include "game/view/effects/Materials.h"
#include "game/view/map/SpriteHeightSystem.h"
#include "game/view/map/SpriteRendererSortingLayer.h"

namespace vobrk {

namespace {

// A body moved by a skeleton, which its data call "Skelv". Skills last as long as their animations. These
// have the same names as the clips of other bodies.
class SkelvCharacterRenderController : public BaseCharacterRenderController {
public:
    void Init(const PrefabInitConfigRow& row) override {
        SetSize(row);
        SceneObject* body = characterSA->Owner();
        body->localPosition = characterSpriteRenderer()->Owner()->localPosition;
        body->localScale = characterSpriteRenderer()->Owner()->localScale;
        if (row.SkelvPath.empty()) return;
        std::string controller = row.SkelvPath;
        controller.replace(controller.rfind(Ending), Ending.size(), "Controller.controller");
        animator->SetController(Utils::LoadController(controller));
        characterSA->SetData(ParceloManager::Instance()->LoadSync<SkeletonData>(
            row.SkelvPath, UnloadChoice::UnloadWhenSceneChange));
        SortParts();
    }

    void InitAfterPropertyHolderStart() override {
        BaseCharacterRenderController::InitAfterPropertyHolderStart();
        const std::string& holder = propertyHolder->propertyConfigRow->BaseSkillHolder;
        if (holder.empty()) return;
        const auto& containers = SkillHolderConfig::Instance->Get(holder)->SkillContainerName;
        for (int i = 0; i < std::min<int>(std::ssize(containers), AnimatorParam::Containers); i++) {
            AddListener(
                Text("{0}{1}{2}", EventName::GameEvent::OnSkillContainerUse, Owner()->name, containers[i]),
                Listener<bool, int>(
                    [this, i](bool isAccumlate, int index) { OnUseSkill(isAccumlate, i, index); }));
        }
    }
    void WindUp(int skillIndex, FP seconds) override {
        const int param = AnimatorParam::Accumlate(skillIndex);
        const float time = seconds.AsFloat();
        if (!Utils::SetAnimatorClipPlayTime(*animator, Text("accumlate{0}Speed", skillIndex), time,
                                            Text("Accumlate{0}", skillIndex)))
            return;
        if (time == 0 && curSetSkillParam != param) return;
        curSetSkillParam = param;
        useSkillAnimationEndTime = time == 0 ? 0 : Now() + time + AnimatorParam::BlowDelay;
    }
    void OnCharacterReborn() override {
        BaseCharacterRenderController::OnCharacterReborn();
        SetColorBack();
    }
    void OnCharacterDestroy() override {
        BaseCharacterRenderController::OnCharacterDestroy();
        SetColorBack();
    }
    void ResetObj() override {
        BaseCharacterRenderController::ResetObj();
        SetColorBack();
        useSkillAnimationEndTime = beHitAnimationEndTime = 0;
    }

protected:
    // moveDirectionAnimatorParams: the states in which it faces where it goes
    void ReadFields(FieldReader& reader) override {
        BaseCharacterRenderController::ReadFields(reader);
        reader.Read("moveDirectionAnimatorParams", moveDirectionAnimatorParams);
    }
    void Awake() override {
        BaseCharacterRenderController::Awake();
        characterSA = propertyHolder->serializeData->FindObj<Skeleton>("Skelv");
        if (!characterSA) throw std::runtime_error(Owner()->name + ": no skeleton \"Skelv\"");
        animator = characterSA->GetComponent<Animator>();
        characterSA->Wake();
        SortParts();
    }

    void Update() override {
        BaseCharacterRenderController::Update();
        SetAnimatorParam(propertyHolder->isDead()           ? AnimatorParam::Dead
                         : Now() < useSkillAnimationEndTime ? curSetSkillParam
                         : Now() < beHitAnimationEndTime    ? AnimatorParam::BeHit
                         : Runs()                           ? AnimatorParam::Run
                                                            : AnimatorParam::Idle);
    }
    void OnHurt(const DamageParam& damageParam, int truelyDamageNum) override {
        BaseCharacterRenderController::OnHurt(damageParam, truelyDamageNum);
        const BaseStateManager* states = propertyHolder->stateManager;
        if (!states || states->curOperationState() == OperationMoveState::SuperArmor ||
            states->curOperationState() == OperationMoveState::SuperArmorCanMove)
            return;
        if (auto* hit = FindAnimation("BeHit")) beHitAnimationEndTime = Now() + hit->duration;
    }

private:
    static constexpr float SetGreyTimeWhenDie = 1.4f;
    static constexpr std::string_view Ending = "SkeletonData.asset";

    const SkeletonData::Animation* FindAnimation(std::string_view name) const {
        return characterSA->Data() ? characterSA->Data()->FindAnimation(name) : nullptr;
    }

    // Draws each part in front of the one before, and all of them where the body stands.
    void SortParts() {
        float offset = 0;
        for (auto* part : characterSA->Owner()->GetComponentsInChildren<SpriteRenderer>(true)) {
            auto* sorting = PluginUtils::GetOrAddComponent<SpriteRendererSortingLayer>(part->Owner());
            sorting->SetReference(Owner(), offset -= 0.01f);
            sorting->SetIsStatic(false);
        }
        if (heights) heights->ResetSpriteRenderer();
    }

    void OnUseSkill(bool isAccumlate, int container, int index) {
        if (index >= AnimatorParam::Steps) return;
        auto* skill = FindAnimation(AnimatorParam::NamesOf(container, index, isAccumlate).clip);
        if (!skill) return;
        curSetSkillParam = isAccumlate ? AnimatorParam::AccumlateSkill(container, index)
                                       : AnimatorParam::Skill(container, index);
        useSkillAnimationEndTime = Now() + skill->duration;
        SetAnimatorParam(curSetSkillParam);
    }

    void SetAnimatorParam(int param) {
        if (animator->GetInteger(AnimatorParamName::param) == param) return;
        if (param == AnimatorParam::Dead && !IsFixed()) {
            setGreyTimerIndex = OrvelTimerManager::Instance()->SetTimer(
                [this] { Utils::SetGrey(*characterSA->Owner()); }, SetGreyTimeWhenDie, 1, 0, this);
            FadeBodyLater();
        }
        animator->SetInteger(AnimatorParamName::param, param);
        rotateByMoveDirection =
            std::ranges::find(moveDirectionAnimatorParams, param) != moveDirectionAnimatorParams.end();
    }

    void SetColorBack() {
        OrvelTimerManager::Instance()->RemoveTimer(std::exchange(setGreyTimerIndex, -1));
        Utils::SetNormal(*characterSA->Owner());
    }

    Skeleton* characterSA = nullptr;
    std::vector<int> moveDirectionAnimatorParams;
    int curSetSkillParam = AnimatorParam::Idle;
    float useSkillAnimationEndTime = 0, beHitAnimationEndTime = 0;
    int setGreyTimerIndex = -1;
};
const Kinds<Component>::Of<SkelvCharacterRenderController> registered;

}  // namespace

}  // namespace vobrk
