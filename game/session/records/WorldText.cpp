#include "game/session/records/WorldText.h"

#include "engine/base/LvRandom.h"
#include "engine/world/World.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/BaseStateManager.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/Weapons.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/lockstep/SyncTimer.h"

namespace vobrk {

namespace {

struct Lines {
    std::string text;

    void Begin(const std::string& object) { text += object; }
    void Add(std::string_view field, int64_t value) { text += Text(" {0}={1}", field, value); }
    void Add(std::string_view field, FP value) { Add(field, value.RawValue()); }
    void Add(std::string_view field, const std::string& value) { text += Text(" {0}={1}", field, value); }
    void End() { text += '\n'; }
};

void AddEntity(Lines& lines, const PropertyHolder& holder) {
    lines.Add("index", holder.index);
    lines.Add("config", holder.propertyConfig());
    lines.Add("layer", holder.Owner()->layer);
    if (holder.health) {
        lines.Add("health", holder.health->curHP());
        lines.Add("shield", holder.health->curShield());
    }
    if (holder.stateManager) {
        lines.Add("moving", static_cast<int>(holder.stateManager->curOperationState()));
        lines.Add("using", static_cast<int>(holder.stateManager->curUseEquipmentState()));
        lines.Add("damage", static_cast<int>(holder.stateManager->curDamageState()));
    }
    if (holder.moneyData) lines.Add("money", holder.money());
    if (const EquipmentManager* pack = holder.equipmentManager) {
        if (pack->weapon) lines.Add("weapon", pack->weapon->weaponRow->WeaponName);
        lines.Add("cards", pack->PickUpCardNum());
    }
}

}  // namespace

std::string WorldText() {
    Lines lines;
    for (LvTransform2D* place : World::FindComponents<LvTransform2D>()) {
        lines.Begin(place->Owner()->name);
        lines.Add("x", place->position().x);
        lines.Add("y", place->position().y);
        lines.Add("angle", place->rotation());
        if (auto* holder = place->GetComponent<PropertyHolder>()) AddEntity(lines, *holder);
        lines.End();
    }
    LockvaneManager::Timer().ForEachPending([&](int32_t index, FP callTime, int32_t count) {
        lines.Begin(Text("timer {0}", index));
        lines.Add("due", callTime);
        lines.Add("count", count);
        lines.End();
    });
    for (auto [name, type] :
         {std::pair("random", RandomSeedType::Normal), {"skills", RandomSeedType::Skill}}) {
        LvRandom copy = LvRandom::Stream(type);
        lines.Begin(name);
        lines.Add("next", copy.Next());
        lines.End();
    }
    return lines.text;
}

}  // namespace vobrk
