#pragma once
#include <deque>
#include <vector>

#include "engine/base/LvVector2.h"
#include "game/core/Conversions.h"
#include "game/lockstep/Neighbours.h"

namespace vobrk {

class IPredictionComponent {
public:
    virtual ~IPredictionComponent() = default;
    virtual void PredictionUpdate(const LvVector2& inputMove) = 0;  // a step
    virtual void ForceReset() = 0;  // begins anew from where the simulation is
};

// Runs a little ahead of the ticks, in steps of its own, so that the local player's entity answers to the
// controls at once.
class PredictionManager : public IPrediction {
public:
    static constexpr FP PredictionTime = Utils::ToMilliFP(140);        // the most it may be ahead
    static constexpr FP OrvelPhysicsDeltaTime = Utils::ToMilliFP(35);  // a step

    static PredictionManager* Instance();  // of this scene

    void Update(int32_t targetTick) override;
    void ForceSetTick(int32_t tick) override;

    void AddComponent(IPredictionComponent* component) { predictionList.push_back(component); }
    void RemoveComponent(IPredictionComponent* component) { std::erase(predictionList, component); }

    int logicTick = 0;  // steps without those of pauses
    FP time;            // the same in seconds

private:
    int runTick = 0;    // steps with those of pauses
    int inputTick = 0;  // steps that have their input
    std::vector<IPredictionComponent*> predictionList;
    std::deque<LvVector2> inputQueue;
};

}  // namespace vobrk
