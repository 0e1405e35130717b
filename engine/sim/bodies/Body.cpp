/*
 * Applies changes made to a body from outside a step and keeps its copies of the same facts in
 * agreement. Place and speed go into both states, so that a reader finds them whichever one is
 * shown; place and shape also go into the placed shape. Changes of place, shape, kind, layer or
 * presence stir the world, while changes of speed or mass alone don't. Impulses change the speed
 * at once, whereas forces and torques only add up.
 */
#include "engine/sim/bodies/Body.h"

#include <utility>

#include "engine/base/Text.h"
#include "engine/sim/bodies/PhysicsWorld.h"

namespace vobrk {

Body::Body(PhysicsWorld& world, int id, const Shape& shape, BodyKind kind)
    : id(id), world(world), placed(shape, {}, 0), kind(kind) {
    Weigh();
}

// The writer takes the other state and then turns this switch. Its next step begins only
// after the reader has gone on, so that nobody reads what is being written.
const Body::State& Body::Now() const { return states[world.shown.load(std::memory_order_acquire)]; }

void Body::SetLvPosition(const LvVector2& position) {
    for (State& state : states) state.position = position;
    placed.center = position;
    world.Stir(*this);
}

void Body::SetLvOrientation(FP angle) {
    for (State& state : states) state.angle = angle;
    placed.Turn(angle);
    world.Stir(*this);
}

void Body::SetLvLinearVelocity(const LvVector2& velocity) {
    for (State& state : states) state.velocity = velocity;
}

void Body::SetLvAngularVelocity(FP spin) {
    for (State& state : states) state.spin = spin;
}

void Body::SetKind(BodyKind kind) {
    this->kind = kind;
    if (kind == BodyKind::Static) {
        SetLvLinearVelocity({});
        SetLvAngularVelocity(0);
    }
    Weigh();
    world.Stir(*this);
}

void Body::SetShape(const Shape& shape) {
    placed.shape = shape;
    Weigh();
    world.Stir(*this);
}

void Body::SetMass(FP mass) {
    // Weigh divides by the mass, so it must stay above zero.
    this->mass = mass > FP::Zero ? mass : FP::One;
    Weigh();
}

void Body::SetFixedRotation(bool isFixed) {
    isFixedRotation = isFixed;
    if (isFixed) SetLvAngularVelocity(0);
    Weigh();
}

void Body::SetLayer(int layer) {
    // Wraps round instead of failing: 33 becomes 1.
    this->layer = layer & 31;
    world.Stir(*this);
}

void Body::SetEnabled(bool isEnabled) {
    this->isEnabled = isEnabled;
    world.Stir(*this);
}

void Body::SetLvDisabled(bool isDisabled) {
    // Only the change from disabled to not disabled takes a new id; a second call with false keeps
    // it. The id must be new before the world is told.
    if (std::exchange(this->isDisabled, isDisabled) && !isDisabled) id = ++world.lastId;
    world.Stir(*this);
}

void Body::LvApplyForce(const LvVector2& force, const LvVector2& point) {
    LvApplyForce(force);
    torque += LvVector2::Cross(point - placed.center, force);
}

void Body::LvApplyImpulse(const LvVector2& impulse) {
    // An inverse mass of 0 leaves the speed as it is. With mass 2, an impulse of 10 adds 5.
    SetLvLinearVelocity(LvLinearVelocity() + impulse * motion.inverseMass);
}

void Body::LvApplyImpulse(const LvVector2& impulse, const LvVector2& point) {
    LvApplyImpulse(impulse);
    FP turn = LvVector2::Cross(point - placed.center, impulse);
    SetLvAngularVelocity(LvAngularVelocity() + turn * motion.inverseInertia);
}

void Body::Weigh() {
    // Static and kinematic bodies stop here with both inverses at 0, so no push moves them. This
    // also wipes the solver's working speed and moves; the speed itself stays in the states.
    motion = {};
    if (kind != BodyKind::Dynamic) return;
    motion.inverseMass = FP::One / mass;
    if (isFixedRotation) return;
    FP inertia = mass * placed.shape.Inertia();
    if (inertia > FP::Zero) motion.inverseInertia = FP::One / inertia;
}

std::string Body::Checkum() const { return LvPosition().ToString() + "|" + LvOrientation().ToString(); }

std::string Body::RawState() const {
    const State& now = Now();
    return Text("body {0} at {1} {2} angle {3} speed {4} {5} spin {6}", id, now.position.x.RawValue(),
                now.position.y.RawValue(), now.angle.RawValue(), now.velocity.x.RawValue(),
                now.velocity.y.RawValue(), now.spin.RawValue());
}

}  // namespace vobrk
