#pragma once
#include "engine/view/parts/Animator.h"

namespace vobrk {

// The ids of the animators' parameters. Each constant has its parameter's name.
struct AnimatorParamName {
#define PARAM(name) static inline const int name = Animator::StringToId(#name)
    PARAM(param);
    PARAM(param2);
    PARAM(autoTrue);
    PARAM(beHit);
    PARAM(Default);
    PARAM(triggerToNextStage);
    PARAM(dayNightParam);
    PARAM(isNormal2);
    PARAM(EndAnim);
    PARAM(toDisappear);
    PARAM(play);
    PARAM(broken);
    PARAM(aim);
    PARAM(playBack);
    PARAM(Active);
    PARAM(PlayAccumlateSkill);
    PARAM(AccumlateEnd);
    PARAM(NormalAttack);
    PARAM(NormalAttack1);
    PARAM(NormalAttack2);
    PARAM(NormalAttack3);
    PARAM(NormalAttack4);
    PARAM(NormalAttack5);
    PARAM(NormalAttack6);
    PARAM(AccumlateStart);
    PARAM(AccumlateSkillEnd);
    PARAM(NormalSkill);
    PARAM(NormalSkill1);
    PARAM(NormalSkill2);
    PARAM(AccumlateSkillStart);
    PARAM(Stop);
    PARAM(BeHit);
    PARAM(NormalAttackSpeed);
    PARAM(NormalSkillSpeed);
    PARAM(onHpZero);
    PARAM(TalkAnimatorParam);
    PARAM(AccumlateAttack2Speed);
    PARAM(AccumlateSkill2Speed);
#undef PARAM
};

}  // namespace vobrk
