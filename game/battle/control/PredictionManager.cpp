#include "game/battle/control/PredictionManager.h"

#include "engine/base/Kept.h"
#include "game/battle/control/IInput.h"
#include "game/battle/control/InputManager.h"
#include "game/lockstep/MyDefaultLockstep.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/lockstep/Physics2DWorldManager.h"

namespace vobrk {

static Kept<PredictionManager> instance{Lifetime::Scene};

PredictionManager* PredictionManager::Instance() { return &*instance; }

PredictionManager::PredictionManager()
    : world(LockvaneManager::ActiveConfig().gravity2D,
            LockvaneManager::ActiveConfig().speculativeContacts2D) {
    world.SetCollidingLayers(Physics2DWorldManager::CollidingLayers(LockvaneManager::ActiveConfig()));
    neighbours->prediction = this;
}

PredictionManager::~PredictionManager() {
    if (neighbours->prediction == this) neighbours->prediction = nullptr;
}

int PredictionManager::StepOf(int32_t tick) {
    return (LockvaneManager::DeltaTime() * tick / OrvelPhysicsDeltaTime).AsInt();
}

void PredictionManager::Update(int32_t targetTick) {
    const int target = StepOf(targetTick);
    for (; inputTick < target; inputTick++) inputQueue.push_back(InputManager::Instance()->MoveInput());
    const FP end =
        LockvaneManager::DeltaTime() * MyLockvaneManager::instance()->Lockstep()->ticks + PredictionTime;
    while (runTick < target && OrvelPhysicsDeltaTime * runTick <= end) Step();
}

void PredictionManager::Step() {
    runTick++;
    const LvVector2 input = inputQueue.front();
    inputQueue.pop_front();
    if (MyLockvaneManager::IsPauseGame()) return;
    logicTick++;
    time += OrvelPhysicsDeltaTime;
    FollowSimulation();
    for (size_t i = 0; i < predictionList.size(); i++) {
        if (predictionList[i]) predictionList[i]->PredictionUpdate(input);
    }
    world.Step(OrvelPhysicsDeltaTime);
    world.TakeEvents();
}

void PredictionManager::ForceSetTick(int32_t tick) {
    runTick = logicTick = inputTick = StepOf(tick);
    time = OrvelPhysicsDeltaTime * runTick;
    inputQueue.clear();
    for (auto& component : predictionList) {
        if (component) component->ForceReset();
    }
}

Body& PredictionManager::Predict(const Body& simulated) {
    Copy& copy = CopyOf(simulated);
    copy.isPredicted = true;
    return *copy.body;
}

PredictionManager::Copy& PredictionManager::CopyOf(const Body& simulated) {
    Copy& copy = copies[simulated.id];
    if (copy.body) return copy;
    copy.body = &world.AddBody(simulated.GetShape(), simulated.Kind());
    copy.body->collider = simulated.collider;
    copy.body->SetMass(simulated.Mass());
    copy.body->SetFixedRotation(true);
    copy.body->SetLvPosition(simulated.LvPosition());
    copy.body->LvFriction = simulated.LvFriction;
    copy.body->LvRestitution = simulated.LvRestitution;
    copy.body->LvAffectedByGravity = simulated.LvAffectedByGravity;
    return copy;
}

// Sets only what differs, since each change to a body makes the physics look for new contacts.
void PredictionManager::FollowSimulation() {
    const Physics2DWorldManager* simulation = Physics2DWorldManager::instance();
    if (!simulation) return;
    for (auto& [id, copy] : copies) copy.isPresent = false;
    for (auto& simulated : simulation->GetWorld().Bodies()) {
        Copy& copy = CopyOf(*simulated);
        Body& body = *copy.body;
        copy.isPresent = true;
        if (body.Layer() != simulated->Layer()) body.SetLayer(simulated->Layer());
        if (body.Kind() != simulated->Kind()) body.SetKind(simulated->Kind());
        if (body.Enabled() != simulated->TakesPart()) body.SetEnabled(simulated->TakesPart());
        if (body.IsSensor() != simulated->IsSensor()) body.SetIsSensor(simulated->IsSensor());
        if (copy.isPredicted) continue;
        if (body.LvPosition() != simulated->LvPosition()) body.SetLvPosition(simulated->LvPosition());
        if (body.LvOrientation() != simulated->LvOrientation()) {
            body.SetLvOrientation(simulated->LvOrientation());
        }
        if (body.LvLinearVelocity() != LvVector2::zero) body.SetLvLinearVelocity({});
    }
    std::erase_if(copies, [&](auto& entry) {
        if (entry.second.isPresent) return false;
        world.RemoveBody(*entry.second.body);
        return true;
    });
}

}  // namespace vobrk
