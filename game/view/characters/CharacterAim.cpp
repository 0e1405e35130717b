// A part of a body that turns towards its target while a skill is shown, as the skill's clip asks for.
#include "engine/base/Log.h"
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/core/Angles.h"
#include "game/view/characters/AnimatorCharacterRenderController.h"

namespace vobrk {

void AnimatorCharacterRenderController::OnAnimationEvent(int code) {
    switch (code) {
        case 0:
            return AimTargetSet();
        case 1:
            return ShowWeapon(true);
        case 2:
            return ShowWeapon(false);
        default:
            Log::Error("该动画事件：{0} 没有任何实际意义", code);
    }
}

void AnimatorCharacterRenderController::AimTargetSet() {
    if (!aimTargetRenderTra || aimTargetSetParam.param == AnimatorParam::Idle) return;
    isAimTargetSet = true;
    FP aim =
        propertyHolder->physicsController ? propertyHolder->physicsController->direction1RotationZ : FP();
    if (const PropertyHolder* target = propertyHolder->GetTarget()) {
        aim = Utils::DirectionToDegree(target->pos() - propertyHolder->pos());
    }
    aimTargetRenderTra->localRotation = Utils::MirrorDegree(aim.AsFloat());
}

void AnimatorCharacterRenderController::FollowAimTarget() {
    const auto [param, place] = aimTargetSetParam;
    const bool isShown = place < layers.size() && layers[place].curSetSkillParam == param;
    if (!isShown || Now() >= layers[place].useSkillAnimationEndTime) AimTargetReset();
}

void AnimatorCharacterRenderController::AimTargetReset() {
    isAimTargetSet = false;
    if (aimTargetRenderTra) aimTargetRenderTra->localRotation = 0;
}

}  // namespace vobrk
