/*
 * Turns each contact's manifold into points and corrects the two bodies' shared Motion at each
 * point in turn. Begin empties the list, Add fills it for one contact after another, and
 * SolveVelocities then works on the speeds and saves the impulses in the contacts. SolvePositions
 * uses the same points but changes only the moves, never the speeds. Points hold pointers into
 * bodies and contacts, so these must stay in place until the solver is done with them.
 */
#include "engine/sim/bodies/ContactSolver.h"

#include "engine/sim/PhysicsSettings.h"

namespace vobrk {

namespace {

// The speed of a point that goes round at `spin`.
LvVector2 Around(FP spin, const LvVector2& point) { return {-spin * point.y, spin * point.x}; }

}  // namespace

inline LvVector2 ContactSolver::Point::SpeedApart() const {
    LvVector2 speed = b->velocity - a->velocity;
    if (turns) speed = speed + Around(b->spin, fromB) - Around(a->spin, fromA);
    return speed;
}

// How heavy the two bodies are together against a push at this point.
FP ContactSolver::Point::MassAlong(const LvVector2& direction) const {
    // At least one body must have an inverse above 0, or the division below has nothing to divide
    // by. Two masses of 1 that don't turn give 1 / 2.
    FP inverse = a->inverseMass + b->inverseMass;
    if (turns) {
        FP armA = LvVector2::Cross(fromA, direction);
        FP armB = LvVector2::Cross(fromB, direction);
        inverse += a->inverseInertia * armA * armA + b->inverseInertia * armB * armB;
    }
    return FP::One / inverse;
}

inline void ContactSolver::Point::Push(FP normalPush, FP tangentPush) const {
    LvVector2 push = normal * normalPush + Tangent() * tangentPush;
    a->velocity = a->velocity - push * a->inverseMass;
    b->velocity = b->velocity + push * b->inverseMass;
    // Counted on the bodies, not on the point, so that a push at one point also wakes the settled
    // points of its neighbours.
    a->pushes++;
    b->pushes++;
    if (turns) {
        a->spin -= a->inverseInertia * LvVector2::Cross(fromA, push);
        b->spin += b->inverseInertia * LvVector2::Cross(fromB, push);
    }
}

inline void ContactSolver::Point::SolveVelocity() {
    // Neither body was pushed since this point last found nothing to correct, so the result would
    // be the same again.
    if (settledAt == Pushes()) return;
    LvVector2 speed = SpeedApart();
    FP parting = LvVector2::Dot(speed, normal);
    FP sliding = LvVector2::Dot(speed, Tangent());
    FP grip = friction * normalImpulse;
    // The total is held at 0 or more, not the single correction, so a later round may take back
    // part of an earlier push. With normalMass 0.5, parting -2000, leastSpeed 0 and no impulse
    // yet, the new total is 1000.
    FP newNormal = FP::Max(normalImpulse - normalMass * (parting - leastSpeed), 0);
    FP newTangent = FP::Max(-grip, FP::Min(tangentImpulse - tangentMass * sliding, grip));
    if (newNormal == normalImpulse && newTangent == tangentImpulse) {
        settledAt = Pushes();
        return;
    }
    Push(newNormal - normalImpulse, newTangent - tangentImpulse);
    normalImpulse = newNormal;
    tangentImpulse = newTangent;
}

inline FP ContactSolver::Point::Gap() const {
    LvVector2 moved = b->moved - a->moved;
    if (turns) moved = moved + Around(b->turned, fromB) - Around(a->turned, fromA);
    // The turn is treated as a straight move of the point, which is close enough for small angles.
    return separation + LvVector2::Dot(moved, normal);
}

inline void ContactSolver::Point::SolvePosition() const {
    FP excess = Gap() + PhysicsSettings::LinearSlop;
    if (excess >= FP::Zero) return;
    // Both are negative, so Max picks the smaller correction: an excess of -0.5 gives -0.1, while
    // -2 would give -0.4 and is held at -0.2.
    FP way = FP::Max(PhysicsSettings::Baumgarte * excess, -PhysicsSettings::MaxLinearCorrection);
    LvVector2 push = normal * (-normalMass * way);
    a->moved = a->moved - push * a->inverseMass;
    b->moved = b->moved + push * b->inverseMass;
    if (turns) {
        a->turned -= a->inverseInertia * LvVector2::Cross(fromA, push);
        b->turned += b->inverseInertia * LvVector2::Cross(fromB, push);
    }
}

void ContactSolver::Begin(FP seconds) {
    points.clear();
    stepsPerSecond = FP::One / seconds;
}

void ContactSolver::Add(Contact& contact, const Manifold& manifold) {
    const Body& a = *contact.a;
    const Body& b = *contact.b;
    // A body that can't be turned by pushes may still spin, and then its surface moves at the
    // point.
    bool turns = a.motion.inverseInertia != FP::Zero || b.motion.inverseInertia != FP::Zero ||
                 a.motion.spin != FP::Zero || b.motion.spin != FP::Zero;
    // A copy, because the loop overwrites the slots that later points still have to search.
    std::array<Contact::Impulse, 2> last = contact.impulses;

    for (int i = 0; i < manifold.count; i++) {
        Point& point = points.emplace_back();
        point.a = &contact.a->motion;
        point.b = &contact.b->motion;
        point.normal = manifold.normal;
        point.turns = turns;
        point.fromA = manifold.points[i].place - a.placed.center;
        point.fromB = manifold.points[i].place - b.placed.center;
        point.separation = manifold.points[i].separation;
        // MassAlong reads turns and both arms, so these must be set before.
        point.normalMass = point.MassAlong(point.normal);
        point.tangentMass = turns ? point.MassAlong(point.Tangent()) : point.normalMass;
        point.friction = FP::Sqrt(a.LvFriction * b.LvFriction);

        FP room = point.separation + PhysicsSettings::LinearSlop;
        // Lets the bodies close just the gap in one step: room 0.5 at 60 steps per second allows
        // -30. An overlap gives 0, not a speed apart; removing it is left to SolvePositions.
        point.leastSpeed = FP::Min(-room * stepsPerSecond, 0);
        FP speed = LvVector2::Dot(point.SpeedApart(), point.normal);
        if (speed < -PhysicsSettings::VelocityThreshold) {
            point.leastSpeed = -speed * FP::Max(a.LvRestitution, b.LvRestitution);
        }

        point.kept = &contact.impulses[i];
        *point.kept = {manifold.points[i].feature, 0, 0};
        for (const Contact::Impulse& impulse : last) {
            if (impulse.feature == point.kept->feature) *point.kept = impulse;
        }
        point.normalImpulse = point.kept->normal;
        point.tangentImpulse = point.kept->tangent;
    }
}

void ContactSolver::SolveVelocities() {
    // Last step's impulses must act on the speeds before the rounds, since the rounds count them
    // as already given.
    for (Point& point : points) point.Push(point.normalImpulse, point.tangentImpulse);
    for (int round = 0; round < PhysicsSettings::VelocityIterations; round++) {
        for (Point& point : points) point.SolveVelocity();
    }
    for (Point& point : points) {
        point.kept->normal = point.normalImpulse;
        point.kept->tangent = point.tangentImpulse;
    }
}

void ContactSolver::SolvePositions() {
    for (int round = 0; round < PhysicsSettings::PositionIterations; round++) {
        for (Point& point : points) point.SolvePosition();
    }
}

}  // namespace vobrk
