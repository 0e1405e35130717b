#include "engine/sim/trees/Behavior.h"

#include <utility>

namespace vobrk {

void Behavior::SetExternalBehavior(std::shared_ptr<const ExternalBehavior> asset) {
    Stop();
    externalBehavior = std::move(asset);
}

void Behavior::EnableBehavior() {
    if (tree) {
        if (tree->paused) tree->Pause(false);
        return;
    }
    if (!externalBehavior) return;
    auto made = std::make_shared<BehaviorManager::BehaviorTree>();
    made->root = externalBehavior->MakeTasks();
    tree = made;
    made->Start(*this);
}

void Behavior::DisableBehavior() {
    if (!PauseWhenDisabled) return Stop();
    if (tree && !tree->paused) tree->Pause(true);
}

void Behavior::Stop() {
    if (auto stopped = std::exchange(tree, nullptr)) stopped->Stop();
}

}  // namespace vobrk
