#pragma once
#include "engine/sim/bodies/Body.h"
#include "engine/world/SceneObject.h"

namespace vobrk {

class LvCollider2D;

// How the view moves an object between ticks.
enum class InterpolateMode { None, Interpolate, Extrapolate };

// Makes the object's body movable. Until there is a body, this stores its settings.
class LvRigidBody2D : public Component {
public:
    InterpolateMode interpolation = InterpolateMode::None;
    bool freezeZAxis = false;  // never turns

    FP mass() const { return _mass; }
    void SetMass(FP value);
    bool isKinematic() const { return _isKinematic; }
    void SetIsKinematic(bool value);
    bool useGravity() const { return _useGravity; }
    void SetUseGravity(bool value);
    FP drag() const { return _linearDrag; }
    void SetDrag(FP value);
    FP angularDrag() const { return _angularDrag; }
    void SetAngularDrag(FP value);

    // These do nothing if there is no body.
    LvVector2 velocity() const;
    void SetVelocity(const LvVector2& value);
    FP angularVelocity() const;
    void SetAngularVelocity(FP value);
    void AddForce(const LvVector2& force);
    void AddForceAtPosition(const LvVector2& force, const LvVector2& position);
    void AddTorque(FP torque);
    void MovePosition(const LvVector2& position);
    void MoveRotation(FP degrees);

protected:
    void ReadFields(FieldReader& reader) override;

private:
    friend class LvCollider2D;
    void SetUp(Body& body) const;
    Body* FindBody() const;

    FP _mass = 1;
    bool _useGravity = false;
    bool _isKinematic = false;
    FP _linearDrag, _angularDrag;
    mutable Ref<LvCollider2D> collider;  // null until there is one
};

}  // namespace vobrk
