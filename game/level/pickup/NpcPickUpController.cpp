#include "game/level/pickup/NpcPickUpController.h"

#include "engine/base/Kinds.h"
#include "engine/sim/casts/FastPhysicsManager.h"
#include "engine/world/FieldReader.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/core/LayerName.h"
#include "game/level/pickup/BasePickUpController.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

static const Kinds<Component>::Of<BossPickUpController> boss;
static const Kinds<Component>::Of<NpcPickUpController> npc;

void BossPickUpController::ReadFields(FieldReader& reader) {
    reader.Read("isPickUpTrigger", isPickUpTrigger);
}

void BossPickUpController::OnSyncedUpdate() {
    if (!isPickUpTrigger || propertyHolder->isDead() || LockvaneManager::Time() < nextPickUpTime) return;
    nextPickUpTime = LockvaneManager::Time() + FP::EN1;
    FastPhysicsManager::BoxCastAllInThread(
        propertyHolder->pos(), BasePickUpController::OverlapSize,
        [self = LifeRef(this)](const std::vector<FastPhysicsItem*>& near) {
            if (!self) return;
            for (FastPhysicsItem* item : near) self->insideTriggers.Check(*item, *self->propertyHolder);
            self->insideTriggers.LeaveOthers(near, *self->propertyHolder);
        },
        PickUpLayers());
}

int NpcPickUpController::PickUpLayers() const { return 1 << static_cast<int>(LayerName::Trigger); }

}  // namespace vobrk
