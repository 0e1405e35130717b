#include "game/lockstep/LvRigidBody2D.h"

#include "engine/base/Kinds.h"
#include "game/core/MilliFields.h"
#include "game/lockstep/LvCollider2D.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

static const Kinds<Component>::Of<LvRigidBody2D> registered;

void LvRigidBody2D::ReadFields(FieldReader& reader) {
    ReadMilli(reader, "mass", _mass);
    reader.Read("useGravity", _useGravity);
    reader.Read("isKinematic", _isKinematic);
    ReadMilli(reader, "drag", _linearDrag);
    ReadMilli(reader, "angularDrag", _angularDrag);
    reader.Read("interpolation", interpolation);
    reader.Read("freezeZAxis", freezeZAxis);
}

void LvRigidBody2D::SetUp(Body& body) const {
    body.SetKind(_isKinematic ? BodyKind::Kinematic : BodyKind::Dynamic);
    body.SetMass(_mass);
    body.SetFixedRotation(freezeZAxis);
    body.LvAffectedByGravity = _useGravity;
    body.LvLinearDrag = _linearDrag;
    body.LvAngularDrag = _angularDrag;
}

Body* LvRigidBody2D::FindBody() const {
    if (!collider) collider = GetComponent<LvCollider2D>();
    return collider && collider->IsBodyInitialized() ? collider->body() : nullptr;
}

void LvRigidBody2D::SetMass(FP value) {
    _mass = value;
    if (Body* body = FindBody()) body->SetMass(value);
}

void LvRigidBody2D::SetIsKinematic(bool value) {
    _isKinematic = value;
    if (Body* body = FindBody()) body->SetKind(value ? BodyKind::Kinematic : BodyKind::Dynamic);
}

void LvRigidBody2D::SetUseGravity(bool value) {
    _useGravity = value;
    if (Body* body = FindBody()) body->LvAffectedByGravity = value;
}

void LvRigidBody2D::SetDrag(FP value) {
    _linearDrag = value;
    if (Body* body = FindBody()) body->LvLinearDrag = value;
}

void LvRigidBody2D::SetAngularDrag(FP value) {
    _angularDrag = value;
    if (Body* body = FindBody()) body->LvAngularDrag = value;
}

LvVector2 LvRigidBody2D::velocity() const {
    const Body* body = FindBody();
    return body ? body->LvLinearVelocity() : LvVector2::zero;
}

void LvRigidBody2D::SetVelocity(const LvVector2& value) {
    if (Body* body = FindBody()) body->SetLvLinearVelocity(value);
}

FP LvRigidBody2D::angularVelocity() const {
    const Body* body = FindBody();
    return body ? body->LvAngularVelocity() : FP::Zero;
}

void LvRigidBody2D::SetAngularVelocity(FP value) {
    if (Body* body = FindBody()) body->SetLvAngularVelocity(value);
}

void LvRigidBody2D::AddForce(const LvVector2& force) {
    if (Body* body = FindBody()) body->LvApplyForce(force);
}

void LvRigidBody2D::AddForceAtPosition(const LvVector2& force, const LvVector2& position) {
    if (Body* body = FindBody()) body->LvApplyForce(force, position);
}

void LvRigidBody2D::AddTorque(FP torque) {
    if (Body* body = FindBody()) body->LvApplyTorque(torque);
}

void LvRigidBody2D::MovePosition(const LvVector2& position) {
    if (auto* transform = GetComponent<LvTransform2D>()) transform->SetPosition(position);
}

void LvRigidBody2D::MoveRotation(FP degrees) {
    if (auto* transform = GetComponent<LvTransform2D>()) transform->SetRotation(degrees);
}

}  // namespace vobrk
