#pragma once
#include <vector>

#include "engine/base/Ref.h"
#include "game/lockstep/FastPhysicsItem.h"

namespace vobrk {

class BaseTrigger;
class PropertyHolder;

// The triggers that an entity stands in. Each hears once when the entity enters and leaves, and goes off
// again and again while it stays.
class InsideTriggers {
public:
    static BaseTrigger* Of(const FastPhysicsItem& item);  // null if it isn't a trigger to stand in

    void Check(FastPhysicsItem& item, PropertyHolder& holder);
    void LeaveOthers(const std::vector<FastPhysicsItem*>& near, PropertyHolder& holder);

private:
    std::vector<Ref<FastPhysicsItem>> insideTriggerSet;
    FP lookedAt;  // when it last looked; it doesn't while dead, reviving or left to the AI
};

}  // namespace vobrk
