#include "game/level/flow/EchoDreamReward.h"

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Text.h"
#include "game/battle/Notices.h"
#include "game/battle/control/TextCommand.h"
#include "game/battle/drops/DropPlaces.h"
#include "game/battle/drops/Falls.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/GameType.h"
#include "game/config/tables/CardRewards.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/EchoDream.h"
#include "game/core/Collections.h"
#include "game/core/EventName.h"
#include "game/core/Probability.h"
#include "game/core/Raise.h"
#include "game/core/TextUtils.h"
#include "game/lockstep/Later.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

namespace {

constexpr int UsualWeight = 10;

// What this level offers, or null if it offers nothing.
const CardRewardRandomConfigRow* Pool() {
    auto* node = EchoDreamNodeConfig::Instance->TryGet(Run().echoDreamCurrentNode);
    if (!node || Run().level < 1 || Run().level > static_cast<int>(node->LevelID.size())) return nullptr;
    auto* level = EchoDreamLevelConfig::Instance->TryGet(node->LevelID[Run().level - 1]);
    return level ? CardRewardRandomConfig::Instance->TryGet(level->CardRewardRandomConfig) : nullptr;
}

void Give(PropertyHolder& holder, int type, const std::string& config, const LvVector2& place) {
    Utils::ItemActions give;
    give.card = [&](const CardConfigRow& row) {
        holder.equipmentManager->PickUpRewardCard(&row);
        if (holder.isLocalPlayer())
            Notices::Toast(Utils::GetTranslationSafely("获取") + row.Translate(row.Name_TxLocalize));
    };
    give.gold = [&](const GoldConfigRow& row) {
        if (row.Type == 0) holder.SetMoney(holder.money() + row.Money);
        if (row.Type != 1) return;
        holder.cardPackageEnergyNum += row.Money;
        Raise(EventName::GameEvent::OnCardPackageEnergyChange, &holder, true);
    };
    give.weapon = [&](const WeaponConfigRow&) {
        if (SceneObject* weapon = Utils::ItemTypeCreate(type, config, place)) {
            Utils::ItemFlyTo(weapon, holder.pos(), FP::Half);
        }
    };
    Utils::ItemTypeAction(type, config, give);
}

void EchoDreamSelectReward(PropertyHolder& holder, const std::string& data) {
    echoDreamReward->EchoDreamPlayerSetRewardIndex(holder, BaseTypeTranslate::ToInt(data));
}

const TextCommand::Of command{OtherMessageKeyValue::EchoDreamSelectReward, EchoDreamSelectReward};

}  // namespace

void EchoDreamReward::EchoDreamInit() {
    const CardRewardRandomConfigRow* pool = Run().gameType == GameType::EchoDream ? Pool() : nullptr;
    if (!pool) return;
    std::vector<int> weights = pool->Probability;
    if (weights.empty()) weights.assign(pool->CardRewardConfig.size(), UsualWeight);
    const std::vector<std::string> taken = Split(Run().echoDreamSelectedRewards, ';');
    for (size_t i = 0; i < weights.size(); i++) {
        if (Utils::ArrayContain(taken, pool->CardRewardConfig.at(i))) weights[i] = 1;
    }
    std::vector<int> drawn;
    Utils::CalculateProbability(weights, 3, drawn, -1);
    for (int i : drawn) {
        auto* row = CardRewardConfig::Instance->TryGet(pool->CardRewardConfig[i]);
        if (row) echoDreamRewards.push_back(row);
    }
    Later(FP(125) / 100, [] { Notices::OpenPanel("EchoDreamRewardNotification"); });
}

void EchoDreamReward::EchoDreamPlayerSetRewardIndex(PropertyHolder& holder, int index) {
    if (echoDreamRewardSelected || index < 0 || index >= static_cast<int>(echoDreamRewards.size())) return;
    const CardRewardConfigRow& pack = *echoDreamRewards[index];
    EchoDreamDropReward(holder, pack);
    const std::string& taken = Run().echoDreamSelectedRewards;
    Run().SetEchoDreamSelectedRewards(taken.empty() ? pack.ID : taken + ";" + pack.ID);
}

void EchoDreamReward::EchoDreamDropReward(PropertyHolder& holder, const CardRewardConfigRow& rewardRow) {
    echoDreamRewardSelected = true;
    if (static_cast<int>(rewardRow.Type.size()) < rewardRow.SurelyNum) return;
    std::vector<int> weights = rewardRow.Probability, drawn;
    if (weights.empty()) weights.assign(rewardRow.Type.size(), UsualWeight);
    Utils::CalculateProbability(weights, rewardRow.SurelyNum, drawn, -1);
    constexpr int Places = 24;
    Utils::GetItemPositionFromTreasure(
        holder.pos(), Places, [&rewardRow, drawn, player = LifeRef(&holder)](const auto& places) {
            for (size_t i = 0; player && i < drawn.size(); i++) {
                Give(*player.Get(), rewardRow.Type.at(drawn[i]), rewardRow.Config.at(drawn[i]), places.at(i));
            }
        });
}

}  // namespace vobrk
