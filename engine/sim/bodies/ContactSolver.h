#pragma once
#include <cstdint>
#include <vector>

#include "engine/sim/bodies/Body.h"
#include "engine/sim/bodies/Collide.h"

namespace vobrk {

// Two bodies that are near enough to be looked at in each step.
struct Contact {
    Contact(Body& a, Body& b)
        : key(static_cast<uint64_t>(a.id) << 32 | static_cast<uint32_t>(b.id)), a(&a), b(&b) {}

    uint64_t key;  // both ids, the smaller one first; contacts are handled in this order
    Body* a;
    Body* b;
    bool isTouching = false;

    // What held the bodies apart in the last step: a good guess for the next one.
    struct Impulse {
        int feature = -1;
        FP normal, tangent;
    };
    std::array<Impulse, 2> impulses;
};

// Keeps touching bodies from moving into each other: it goes through all their points in
// turn and corrects the speeds at each, and does so several times, since each correction
// disturbs the neighbours.
class ContactSolver {
public:
    void Begin(FP seconds);
    void Add(Contact& contact, const Manifold& manifold);
    void SolveVelocities();

    // Changes the moves that the bodies are about to make, so that they remove what overlap is left.
    void SolvePositions();

private:
    struct Point {
        Body::Motion* a;
        Body::Motion* b;
        LvVector2 normal;
        FP leastSpeed;  // at which the bodies must part; negative while there is room to approach
        FP normalMass, tangentMass;
        FP friction;
        FP normalImpulse, tangentImpulse;
        bool turns;              // else neither body turns, and the rest is skipped
        LvVector2 fromA, fromB;  // as seen from the bodies' positions
        FP separation;
        Contact::Impulse* kept;
        uint32_t settledAt = UINT32_MAX;  // the bodies' pushes when there was nothing to correct

        LvVector2 Tangent() const { return {normal.y, -normal.x}; }
        uint32_t Pushes() const { return a->pushes + b->pushes; }
        LvVector2 SpeedApart() const;
        FP MassAlong(const LvVector2& direction) const;
        void Push(FP normalPush, FP tangentPush) const;
        void SolveVelocity();
        void SolvePosition() const;
        FP Gap() const;
    };

    std::vector<Point> points;
    FP stepsPerSecond;
};

}  // namespace vobrk
