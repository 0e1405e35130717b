#pragma once
#include "engine/base/LvVector2.h"
#include "engine/world/SceneObject.h"

namespace vobrk {

class LvTransform2D;

// The simulated place of a child of a lockstep object: a muzzle, a hit centre, a weapon's
// mount. It is kept as seen from the parent and worked out when asked for; the shown
// object follows each change. It begins where the scene's file puts the child.
class LvFollowTransform2D : public Component {
public:
    bool ignoreRotation = false;  // the parent's

    // Angles are in degrees.
    LvVector2 position() const;
    FP rotation() const;
    LvVector2 scale() const;
    LvVector2 localPosition() const { return m_loaclPosition; }
    FP localRotation() const { return m_localRotation; }
    LvVector2 localScale() const { return m_localScale; }

    // Setting does not undo the parent's rotation: a child of a turned parent reads back another position.
    void SetPosition(const LvVector2& value) { SetLocalPosition(value - parentPosition()); }
    void SetRotation(FP value) { SetLocalRotation(value - parentRotation()); }
    void SetScale(const LvVector2& value) { SetLocalScale(value / parentScale()); }
    void SetLocalPosition(const LvVector2& value);
    void SetLocalRotation(FP value);
    void SetLocalScale(const LvVector2& value);

    // All zero, or one for the scale, without a parent that has a simulated place.
    LvVector2 parentPosition() const;
    FP parentRotation() const;
    LvVector2 parentScale() const;

    void SetParent(SceneObject* tra, bool posStay);  // none: top of the scene
    void FindParent();

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;

private:
    LvVector2 m_loaclPosition;
    FP m_localRotation;
    LvVector2 m_localScale{1, 1};
    Ref<LvTransform2D> lvTra2D;  // one of these two at most
    Ref<LvFollowTransform2D> lvFollowTra2D;
};

}  // namespace vobrk
