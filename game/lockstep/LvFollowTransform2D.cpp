#include "game/lockstep/LvFollowTransform2D.h"

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "game/core/LockvaneExtensions.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

static const Kinds<Component>::Of<LvFollowTransform2D> registered;

void LvFollowTransform2D::ReadFields(FieldReader& reader) { reader.Read("ignoreRotation", ignoreRotation); }

void LvFollowTransform2D::Awake() {
    m_loaclPosition = LockvaneExtensions::ToLvVector2(Owner()->localPosition);
    m_localRotation = FP::FromFloat(Owner()->localRotation);
    m_localScale = LockvaneExtensions::ToLvVector2(Owner()->localScale);
    FindParent();
}

LvVector2 LvFollowTransform2D::parentPosition() const {
    if (lvTra2D) return lvTra2D->position();
    return lvFollowTra2D ? lvFollowTra2D->position() : LvVector2::zero;
}

FP LvFollowTransform2D::parentRotation() const {
    if (ignoreRotation) return 0;
    if (lvTra2D) return lvTra2D->rotation();
    return lvFollowTra2D ? lvFollowTra2D->rotation() : FP::Zero;
}

LvVector2 LvFollowTransform2D::parentScale() const {
    if (lvTra2D) return lvTra2D->scale;
    return lvFollowTra2D ? lvFollowTra2D->scale() : LvVector2::one;
}

LvVector2 LvFollowTransform2D::position() const {
    LvVector2 parent = parentPosition();
    LvVector2 unturned = parent + LvVector2::Scale(m_loaclPosition, parentScale());
    return LvVector2::RotateByPoint(unturned, parent, parentRotation());
}

FP LvFollowTransform2D::rotation() const { return (parentRotation() + m_localRotation) % FP::FullCircle; }

LvVector2 LvFollowTransform2D::scale() const { return LvVector2::Scale(parentScale(), m_localScale); }

void LvFollowTransform2D::SetLocalPosition(const LvVector2& value) {
    m_loaclPosition = value;
    Owner()->localPosition = LockvaneExtensions::ToVector2(value);
}

void LvFollowTransform2D::SetLocalRotation(FP value) {
    m_localRotation = value % FP::FullCircle;
    Owner()->localRotation = m_localRotation.AsFloat();
}

void LvFollowTransform2D::SetLocalScale(const LvVector2& value) {
    m_localScale = value;
    Owner()->localScale = LockvaneExtensions::ToVector2(value);
}

void LvFollowTransform2D::SetParent(SceneObject* tra, bool posStay) {
    LvVector2 oldPosition = position();
    FP oldRotation = rotation();
    LvVector2 oldScale = scale();
    Owner()->SetParent(tra, false);
    FindParent();
    if (!posStay) return;
    SetPosition(oldPosition);
    SetRotation(oldRotation);
    SetScale(oldScale);
}

void LvFollowTransform2D::FindParent() {
    const SceneObject* parent = Owner()->Parent();
    lvFollowTra2D = parent ? parent->GetComponent<LvFollowTransform2D>() : nullptr;
    lvTra2D = parent && !lvFollowTra2D ? parent->GetComponent<LvTransform2D>() : nullptr;
}

}  // namespace vobrk
