#include "game/level/spawn/AimToTarget.h"

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/core/Angles.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

static const Kinds<Component>::Of<AimToTarget> registered;

void AimToTarget::ReadFields(FieldReader& reader) {
    if (!reader.Read("target", target)) reader.Fail("target is missing");
    reader.Read("aimType", aimType);
}

FP AimToTarget::GetRotate(const LvVector2& pos) const {
    return aimType != 0 ? target->rotation() : Utils::DirectionToDegree(target->position() - pos);
}

void AimToTarget::SetRotate(SceneObject& obj, FP rotate) {
    if (auto* holder = obj.GetComponent<PropertyHolder>()) {
        if (holder->physicsController) holder->physicsController->RotateDirection1(rotate, false, false);
    } else if (auto* place = obj.GetComponent<LvTransform2D>()) {
        place->SetRotation(rotate);
        place->ForceSetPosition();
    }
}

}  // namespace vobrk
