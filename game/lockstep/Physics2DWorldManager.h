#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/sim/bodies/PhysicsWorld.h"
#include "game/lockstep/LockvaneConfig.h"

namespace vobrk {

class LvCollider2D;
class SceneObject;

// The physics world of the running lockstep: gives colliders their bodies, moves them once
// a tick and tells the objects what they touched.
class Physics2DWorldManager {
public:
    explicit Physics2DWorldManager(const LockvaneConfig& config);
    ~Physics2DWorldManager();
    static Physics2DWorldManager* instance() { return current; }

    void AddBody(LvCollider2D& collider);
    void AddBodies(const SceneObject& object);  // for the object and all its children that have none yet

    // The body is removed in the next tick, since the world may be moving now.
    void RemoveBody(LvCollider2D& collider);

    // These make one tick. BeforeStep runs on the main thread before the game's step, UpdateStep after it on
    // any thread. When that has ended, ReportCollisions runs on the main thread.
    void BeforeStep();
    void UpdateStep() { world.Step(stepSeconds); }
    void ReportCollisions();

    const PhysicsWorld& GetWorld() const { return world; }
    static PhysicsWorld::LayerMatrix CollidingLayers(const LockvaneConfig& config);

    // What clients compare with each other.
    std::string GetChecksum() const;

private:
    void Report(const ContactEvent& event, Body& to, const Body& other, const LvVector2& relativeVelocity);

    static inline Physics2DWorldManager* current = nullptr;

    const LockvaneConfig& config;
    const FP stepSeconds;
    PhysicsWorld world;
    std::vector<Body*> toRemove;
    std::vector<std::unique_ptr<Body>> removed;  // kept until their last contacts have been reported
};

}  // namespace vobrk
