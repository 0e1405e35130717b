#pragma once
#include "engine/world/SceneObject.h"
#include "game/battle/objects/CloneData.h"

namespace vobrk {

// For an effect that follows another object.
struct FollowEffect2CloneData : BaseCloneData {
    Ref<SceneObject> followTra;
    Vector2 offset;
};

}  // namespace vobrk
