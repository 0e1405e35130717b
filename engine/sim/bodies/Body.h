#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "engine/base/Object.h"
#include "engine/sim/bodies/Shape.h"

namespace vobrk {

class PhysicsWorld;

enum class BodyKind : uint8_t {
    Static,     // stays where it is put
    Kinematic,  // moves with its speed, whatever is in the way
    Dynamic     // is stopped and pushed
};

// Something with a place and a shape in the physics world. Its state may be read at any
// time: while the world steps on another thread, that is the state after the last
// finished step. It may be changed only between steps.
class Body {
public:
    Body(PhysicsWorld& world, int id, const Shape& shape, BodyKind kind);

    int id;                      // from 1, in the order in which they were made or came back from a pool
    Object* collider = nullptr;  // what the body stands for

    const LvVector2& LvPosition() const { return Now().position; }
    void SetLvPosition(const LvVector2& position);
    FP LvOrientation() const { return Now().angle; }  // in radians
    void SetLvOrientation(FP angle);
    const LvVector2& LvLinearVelocity() const { return Now().velocity; }
    void SetLvLinearVelocity(const LvVector2& velocity);
    FP LvAngularVelocity() const { return Now().spin; }
    void SetLvAngularVelocity(FP spin);

    BodyKind Kind() const { return kind; }
    void SetKind(BodyKind kind);
    const Shape& GetShape() const { return placed.shape; }
    void SetShape(const Shape& shape);
    FP Mass() const { return mass; }
    void SetMass(FP mass);  // 0 or less counts as 1
    void SetFixedRotation(bool isFixed);

    int Layer() const { return layer; }
    void SetLayer(int layer);  // 0 to 31
    bool IsSensor() const { return isSensor; }
    void SetIsSensor(bool isSensor) { this->isSensor = isSensor; }

    // Either switch takes the body out of the world; pools use the second one.
    bool Enabled() const { return isEnabled; }
    void SetEnabled(bool isEnabled);
    bool LvDisabled() const { return isDisabled; }
    void SetLvDisabled(bool isDisabled);
    bool TakesPart() const { return isEnabled && !isDisabled; }

    FP LvLinearDrag, LvAngularDrag;
    FP LvFriction = FP::FromRaw(0x33333340);  // 0.2
    FP LvRestitution;
    bool LvAffectedByGravity = true;

    void LvApplyForce(const LvVector2& force) { this->force = this->force + force; }
    void LvApplyForce(const LvVector2& force, const LvVector2& point);
    void LvApplyImpulse(const LvVector2& impulse);
    void LvApplyImpulse(const LvVector2& impulse, const LvVector2& point);
    void LvApplyTorque(FP torque) { this->torque += torque; }

    // Whether to report each step in which it goes on touching another body: as a collision, as a trigger.
    std::array<bool, 2> hearsStay{true, true};

    // What clients compare with each other: rounded, so that it can be read.
    std::string Checkum() const;
    // Every bit, to compare two builds.
    std::string RawState() const;

private:
    friend class PhysicsWorld;
    friend class ContactSolver;

    struct State {
        LvVector2 position;
        FP angle;
        LvVector2 velocity;
        FP spin;
    };
    // What the solver changes, close together.
    struct Motion {
        LvVector2 velocity;
        FP spin;
        LvVector2 moved;
        FP turned;
        FP inverseMass, inverseInertia;  // 0: nothing pushes it
        uint32_t pushes = 0;             // so far
    };

    const State& Now() const;
    void Weigh();
    void Stir();  // has moved or changed by other means than a step

    PhysicsWorld& world;
    std::array<State, 2> states;  // one is read while the other is written
    Motion motion;
    PlacedShape placed;
    LvVector2 force;
    FP torque;
    FP mass = 1;
    BodyKind kind;
    bool isFixedRotation = false;
    bool isSensor = false;
    bool isEnabled = true;
    bool isDisabled = false;
    bool isMoved = false;    // by steps
    bool isStirred = false;  // may have come upon other bodies since they were last looked for
    int layer = 0;
    int proxy = -1;
};

}  // namespace vobrk
