#pragma once
#include "engine/base/LvVector2.h"
#include "engine/world/SceneObject.h"

namespace vobrk {

class LvTransform2D;

// The simulated place of a child of a lockstep object, such as a muzzle, a hit centre or the place of a
// weapon. It is stored relative to the parent, and calculated when somebody asks for it. The shown object
// follows each change. At first it is where the scene's file puts the child.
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

    // Setting a position ignores the parent's rotation. So if the parent is turned, position() then returns
    // another one.
    void SetPosition(const LvVector2& value) { SetLocalPosition(value - parentPosition()); }
    void SetRotation(FP value) { SetLocalRotation(value - parentRotation()); }
    void SetScale(const LvVector2& value) { SetLocalScale(value / parentScale()); }
    void SetLocalPosition(const LvVector2& value);
    void SetLocalRotation(FP value);
    void SetLocalScale(const LvVector2& value);

    // If the parent has no simulated place, these return zero, and 1 for the scale.
    LvVector2 parentPosition() const;
    FP parentRotation() const;
    LvVector2 parentScale() const;

    void SetParent(SceneObject* tra, bool posStay);  // null: it has no parent
    void FindParent();

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;

private:
    LvVector2 m_loaclPosition;
    FP m_localRotation;
    LvVector2 m_localScale{1, 1};
    Ref<LvTransform2D> lvTra2D;  // at most one of these two is set
    Ref<LvFollowTransform2D> lvFollowTra2D;
};

}  // namespace vobrk
