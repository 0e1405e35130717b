#pragma once
#include <deque>
#include <map>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/sim/bodies/PhysicsWorld.h"
#include "game/battle/control/IPredictionComponent.h"
#include "game/core/Conversions.h"
#include "game/lockstep/Neighbours.h"

namespace vobrk {

// Runs a little ahead of the ticks, in steps of its own, so that the local player's entity answers to the
// controls at once. It has a physics world of its own: the simulation's bodies as they are now, and those
// that are predicted.
class PredictionManager : public IPrediction {
public:
    static constexpr FP PredictionTime = Utils::ToMilliFP(140);        // the most it may be ahead
    static constexpr FP OrvelPhysicsDeltaTime = Utils::ToMilliFP(35);  // a step

    PredictionManager();
    ~PredictionManager();
    static PredictionManager* Instance();  // of this scene; the lockstep runs it once it has been used

    void Update(int32_t targetTick) override;
    void ForceSetTick(int32_t tick) override;

    void AddComponent(IPredictionComponent* component) { predictionList.emplace_back(component); }
    // Returns a body that moves on its own from now on, instead of following the simulated one. It ends
    // together with that one.
    Body& Predict(const Body& simulated);
    const PhysicsWorld& GetWorld() const { return world; }

    int logicTick = 0;  // steps, not counting pauses
    FP time;            // the same in seconds

private:
    struct Copy {
        Body* body = nullptr;
        bool isPredicted = false;
        bool isPresent = false;  // whether the simulation still has the body
    };

    static int StepOf(int32_t tick);
    void Step();
    Copy& CopyOf(const Body& simulated);
    void FollowSimulation();

    int runTick = 0;    // steps, counting pauses
    int inputTick = 0;  // steps that have their input
    std::vector<Ref<IPredictionComponent>> predictionList;
    std::deque<LvVector2> inputQueue;
    PhysicsWorld world;
    std::map<int, Copy> copies;  // by the simulated body's id
};

}  // namespace vobrk
