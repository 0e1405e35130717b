#include "game/level/flow/OwnDrops.h"

#include "engine/world/World.h"
#include "game/battle/drops/GoldItem.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/config/GameType.h"
#include "game/config/tables/Drops.h"
#include "game/core/SerializeDataKey.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

namespace {

bool AreThereAny() {
    const int mode = RoomCustomDataManager::Instance()->gameType;
    return mode == GameType::SZBattle || mode == GameType::SkyBattle;
}

// Calls `give` for each T that only one player can see.
template <class T>
void ForEachOwn(void (*give)(T& thing, PropertyHolder& owner)) {
    for (T* thing : World::FindComponents<T>()) {
        PropertyHolder* owner = PropertyManager::Instance()->GetHolder(thing->canSeePlayerIndex);
        if (owner && owner->isPlayer()) give(*thing, *owner);
    }
}

}  // namespace

void OwnDrops::Fetch() {
    if (!AreThereAny()) return;
    ForEachOwn<BaseTrigger>([](BaseTrigger& chest, PropertyHolder& owner) {
        if (chest.triggerType == TriggerType::Treasure) chest.Trigger(owner);
    });
    ForEachOwn<GoldItem>([](GoldItem& gold, PropertyHolder& owner) { gold.PickUp(owner); });
}

void OwnDrops::TakeRest() {
    if (!AreThereAny()) return;
    ForEachOwn<BaseTrigger>([](BaseTrigger& thing, PropertyHolder& owner) {
        if (thing.triggerType != TriggerType::MaterialFall || thing.isDestroy) return;
        const std::string id = thing.FindValue(SerializeDataKey::ConfigKey);
        const MaterialFallConfigRow* row = MaterialFallConfig::Instance->TryGet(id);
        if (row) Utils::HolderPickUpMaterialFall(owner, *row);
        thing.Destroy();
    });
}

}  // namespace vobrk
