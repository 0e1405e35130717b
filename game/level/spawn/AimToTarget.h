#pragma once
#include "game/lockstep/LvFollowTransform2D.h"

namespace vobrk {

// The direction in which something looks when it appears here: towards a place, or the way that place is
// turned.
class AimToTarget : public Component {
public:
    FP GetRotate(const LvVector2& pos) const;  // degrees
    static void SetRotate(SceneObject& obj, FP rotate);

protected:
    void ReadFields(FieldReader& reader) override;

private:
    Ref<LvFollowTransform2D> target;
    int aimType = 0;  // 0: towards it
};

}  // namespace vobrk
