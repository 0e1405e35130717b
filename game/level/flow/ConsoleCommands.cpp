#include <algorithm>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Text.h"
#include "game/battle/BattleState.h"
#include "game/battle/CountedEvents.h"
#include "game/battle/control/GameConsole.h"
#include "game/battle/damage/Health.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Weapons.h"
#include "game/level/flow/TriggerManager.h"
#include "game/lockstep/LvTransform2D.h"

// What commands of the console change in a level. Ids that no row has do nothing.
namespace vobrk {

namespace {

// Puts the thing of this row where the player stands.
template <class Config, auto Create>
void Put(PropertyHolder& holder, const std::string& id) {
    if (auto* row = Config::Instance->TryGet(id)) Create(*row, holder.lvTransform2D()->position());
}

void PutBottles(PropertyHolder& holder, const std::string& ids) {
    for (const std::string& id : Split(ids, '|')) Put<BottleConfig, Utils::CreateBottle>(holder, id);
}

void AddMoney(PropertyHolder& holder, const std::string& amount) {
    const int money = BaseTypeTranslate::ToInt(amount);
    holder.SetMoney(holder.money() + money);
    CountedEvent::PlayerGetGold.Raise(&holder, money);
}

void DestroyCards(PropertyHolder& holder, const std::string& indexes) {
    std::vector<int> cards;
    for (const std::string& index : Split(indexes, '_')) cards.push_back(BaseTypeTranslate::ToInt(index));
    std::stable_sort(cards.begin(), cards.end());
    holder.equipmentManager->RemoveCard(cards);
}

void Die(PropertyHolder& holder, const std::string&) {
    holder.health->SetCurHP(0);
    holder.health->SetCurShield(0);
    holder.DestroyProperty(true, true);
}

const ConsoleCommand::Of commands[]{
    {CommandType::Weapon, Put<WeaponConfig, Utils::CreateWeapon>},
    {CommandType::SkillHolder, Put<SkillHolderConfig, Utils::CreateSkillHolderItem>},
    {CommandType::Card, Put<CardConfig, Utils::CreateCard>},
    {CommandType::Money, AddMoney},
    {CommandType::DestroyCard, DestroyCards},
    {CommandType::Treasure, Put<TreasureConfig, Utils::CreateTreasure>},
    {CommandType::Bottle, PutBottles},
    {CommandType::CreateWarpGate,
     [](PropertyHolder& holder, auto&) {
         TriggerManager::CreateWarpGate(holder.lvTransform2D()->position(), true);
     }},
    {CommandType::Revive,
     [](PropertyHolder& holder, auto&) {
         if (!battleState->isGameOver) holder.Reborn(true, true);
     }},
    {CommandType::DeadImmediately, Die},
    {CommandType::MaterialFall, Put<MaterialFallConfig, Utils::CreateMaterialFall>},
    {CommandType::ThrowWeapon,
     [](PropertyHolder& holder, auto&) { holder.equipmentManager->ThrowCurrentWeapon(); }},
};

}  // namespace

}  // namespace vobrk
