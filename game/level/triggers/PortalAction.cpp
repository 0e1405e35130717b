#include <algorithm>

#include "engine/base/OrderedMap.h"
#include "engine/world/SerializeData.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/LegalPosition.h"
#include "game/core/SerializeDataKey.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/OwnTimer.h"

namespace vobrk {

namespace {

// Two portals that lead to each other. After coming out of one, an entity must first walk off it before it
// can go back.
class PortalAction : public ITriggerAction {
    TriggerType Type() const override { return TriggerType::Portal; }

    void RegisterTrigger(BaseTrigger& trigger) override {
        BuilderCreateSerializeData* data = trigger.builderCreateSerializeData();
        auto* partner = data ? data->FindObj<BaseTrigger>(SerializeDataKey::AnotherPortal) : nullptr;
        if (!partner || others.contains(&trigger)) return;
        others.insert({&trigger, partner});
        others.insert({partner, &trigger});
    }

    void DestroyTrigger(BaseTrigger& trigger) override {
        auto pair = others.find(&trigger);
        if (pair == others.end()) return;
        BaseTrigger* partner = pair->second.Get();
        others.erase(&trigger);
        if (partner) others.erase(partner);
    }

    void Execute(BaseTrigger& trigger, PropertyHolder& holder) override {
        auto pair = others.find(&trigger);
        if (pair == others.end() || holder.nextPortalTime > LockvaneManager::Time()) return;
        BaseTrigger* exit = pair->second.Get();
        if (!exit) return;
        const bool hasJustArrived = std::ranges::any_of(arrivals, [&](const Arrival& one) {
            return one.holderIndex == holder.index && (one.at == &trigger || one.at == exit);
        });
        if (hasJustArrived) return;
        Send(holder, *exit, true);
        for (auto& player : LockvaneManager::Players()) {
            PropertyHolder* follower = PropertyManager::Instance()->GetHolder(player->trueIndex);
            if (!follower || follower == &holder || follower->isDead()) continue;
            if (follower->inputController && follower->inputController->isHandUp()) {
                Send(*follower, *exit, false);
            }
        }
    }

    // The player who walked in arrives at once, in the middle of the exit. Players led by the AI follow, and
    // arrive beside it.
    void Send(PropertyHolder& holder, BaseTrigger& exit, bool isFirst) {
        if (!holder.lvCollider2D()) return;
        holder.nextPortalTime = LockvaneManager::Time() + 1;
        arrivals.push_back({holder.index, holder.nextPortalTime, &exit});
        if (!watch.IsSet()) Watch();

        Utils::LegalPositionRequest request;
        request.playerPosition = exit.lvTransform2D()->position();
        request.playerSize = request.createObjSize =
            Utils::GetLvCollider2DAABB(*holder.lvCollider2D()).Size();
        request.forceSync = request.canCenter = isFirst;
        Utils::CalculateLegalPosition(request, [to = LifeRef(&holder)](const std::vector<LvVector2>& places) {
            if (to && !places.empty()) to->Teleport(places[0], true, true);
        });
    }

    void Watch() {
        std::erase_if(arrivals, [](const Arrival& one) {
            if (one.canLeaveTime > LockvaneManager::Time()) return false;
            const PropertyHolder* holder = PropertyManager::Instance()->GetHolder(one.holderIndex);
            return !holder || holder->isDead() || !one.at || !IsInside(*holder, *one.at);
        });
        if (!arrivals.empty()) watch.Set([this] { Watch(); }, LockvaneManager::DeltaTime());
    }

    static bool IsInside(const PropertyHolder& holder, const BaseTrigger& portal) {
        const LvVector2 size = portal.fastPhysicsItem ? portal.fastPhysicsItem->Size() : LvVector2::zero;
        const AABB area(portal.lvTransform2D()->position(), size.x + FP::Half, size.y + FP::Half);
        return area.Contains(holder.lvTransform2D()->position());
    }

    struct Arrival {
        int holderIndex;
        FP canLeaveTime;
        Ref<BaseTrigger> at;
    };
    OrderedMap<BaseTrigger*, Ref<BaseTrigger>> others;  // one that never started ends without notice
    std::vector<Arrival> arrivals;
    OwnTimer watch;
};

const Kinds<ITriggerAction>::Of<PortalAction> registered;

}  // namespace

}  // namespace vobrk
