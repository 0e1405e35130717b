#include "game/level/triggers/TriggerMechanism.h"

#include <charconv>

#include "game/battle/Notices.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/LegalPosition.h"
#include "game/core/Conversions.h"
#include "game/core/SerializeDataKey.h"
#include "game/core/TextUtils.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

namespace {

// Dead, gone, or left to the AI.
bool CantCome(const LvPlayerInfo& player, const PropertyHolder& entity) {
    return entity.isDead() || !player.isActive ||
           (entity.inputController && entity.inputController->isHandUp());
}

// Reads a whole number that the level sets. Any other text changes nothing.
void ReadNumber(const BaseTrigger& trigger, std::string_view key, int& value) {
    const std::string text = trigger.FindValue(key);
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error == std::errc() && end == text.data() + text.size()) value = number;
}

}  // namespace

std::unique_ptr<ITriggerMechanism> ITriggerMechanism::Make(BaseTrigger& trigger) {
    switch (trigger.triggerWay) {
        case TriggerWay::PlayerInteract:
            return std::make_unique<PlayerInteractMechanism>();
        case TriggerWay::HolderEnter:
            return std::make_unique<HolderEnterMechanism>(trigger);
        case TriggerWay::AllPlayerNearAndInteract:
            return std::make_unique<AllPlayerNearAndInteractMechanism>(trigger);
    }
    return nullptr;
}

void FetchPlayers(const std::vector<PropertyHolder*>& players, const LvVector2& place, const LvVector2& size,
                  bool showOutEffect) {
    if (players.empty()) return;
    Utils::LegalPositionRequest request;
    request.playerPosition = place;
    request.playerSize = size;
    request.createObjSize = {1, 1};
    request.createNum = static_cast<int>(players.size());
    request.forceSync = true;
    Utils::CalculateLegalPosition(request, [&](const std::vector<LvVector2>& places) {
        for (size_t i = 0; i < players.size(); i++) players[i]->Teleport(places.at(i), true, showOutEffect);
    });
}

HolderEnterMechanism::HolderEnterMechanism(BaseTrigger& trigger)
    : forHolderType(trigger.forHolderType),
      leadsOut(trigger.triggerType == TriggerType::ChangeScene ||
               trigger.triggerType == TriggerType::ChangeSceneEchoDream),
      unseenUntil(LockvaneManager::Time() + FP(3) / 10) {
    int milliseconds = 0;
    ReadNumber(trigger, SerializeDataKey::InsideHolderNeedNumKey, insideHolderNeedNum);
    ReadNumber(trigger, SerializeDataKey::InsideNeedTimeKey, milliseconds);
    insideNeedTime = Utils::ToMilliFP(milliseconds);
    insideHolderNeedNum = std::min(insideHolderNeedNum, static_cast<int>(LockvaneManager::Players().size()));
}

bool HolderEnterMechanism::Counts(const PropertyHolder& holder) const {
    return forHolderType == 0 || forHolderType == (holder.isPlayer() ? 1 : 2);
}

void HolderEnterMechanism::HolderEnter(PropertyHolder& holder, bool hasWalkedIn) {
    if (!Counts(holder)) return;
    insideHolderDic.insert({holder.index, LockvaneManager::Time()});
    const bool isSurprised = !hasWalkedIn || LockvaneManager::Time() < unseenUntil;
    if (leadsOut && isSurprised) surprised.push_back(holder.index);
}

void HolderEnterMechanism::HolderLeave(PropertyHolder& holder) {
    if (!Counts(holder)) return;
    insideHolderDic.erase(holder.index);
    std::erase(surprised, holder.index);
    CanTrigger(holder);  // stops the time if too few are left
}

// Players who fall inside, or leave the hero to the AI there, never report that they leave. So this asks
// about each one.
bool HolderEnterMechanism::AreEnoughInside() const {
    int need = insideHolderNeedNum;
    for (auto& player : LockvaneManager::Players()) {
        const PropertyHolder* entity = PropertyManager::Instance()->GetHolder(player->trueIndex);
        if (entity && CantCome(*player, *entity)) need--;
    }
    const auto inside = std::ranges::count_if(insideHolderDic, [](auto& one) {
        const PropertyHolder* holder = PropertyManager::Instance()->GetHolder(one.first);
        return holder && !holder->isDead() &&
               !(holder->inputController && holder->inputController->isHandUp());
    });
    return inside >= std::max(need, 1);
}

bool HolderEnterMechanism::CanTrigger(PropertyHolder& holder) {
    if (std::ranges::count(surprised, holder.index)) return false;
    insideTiming = AreEnoughInside();
    return insideTiming && insideCurTime >= insideNeedTime;
}

void HolderEnterMechanism::OnSyncedUpdate() {
    const FP step = LockvaneManager::DeltaTime();
    insideTiming = insideTiming && AreEnoughInside();
    insideCurTime =
        insideTiming ? FP::Min(insideCurTime + step, insideNeedTime) : FP::Max(insideCurTime - step, 0);
}

AllPlayerNearAndInteractMechanism::AllPlayerNearAndInteractMechanism(BaseTrigger& trigger)
    : trigger(trigger) {
    if (!trigger.builderCreateSerializeData()) return;
    int radius = 0;
    ReadNumber(trigger, SerializeDataKey::InsideRadiusKey, radius);
    if (radius == 0) {
        throw std::runtime_error(
            Text("没有设置所有玩家进入的范围，请设置{0}的InsideRadius", trigger.Owner()->name));
    }
    insideRadiusSqr = Utils::ToMilliFP(radius) * Utils::ToMilliFP(radius);
}

bool AllPlayerNearAndInteractMechanism::CanTrigger(PropertyHolder& holder) {
    const LvVector2 place = trigger.lvTransform2D()->position();
    std::vector<PropertyHolder*> missing;
    for (auto& player : LockvaneManager::Players()) {
        PropertyHolder* entity = PropertyManager::Instance()->GetHolder(player->trueIndex);
        if (!entity) continue;
        if ((place - entity->lvTransform2D()->position()).LengthSquared() <= insideRadiusSqr) continue;
        if (!CantCome(*player, *entity)) {
            if (holder.isLocalPlayer()) {
                Notices::Toast(Utils::GetTranslationSafely("必须所有玩家到附近才能开启"));
            }
            return false;
        }
        missing.push_back(entity);
    }
    FetchPlayers(missing, place, {2, 2}, false);
    return true;
}

}  // namespace vobrk
