#include "game/battle/pack/BaseCard.h"

#include "engine/base/Text.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/Cards.h"
#include "game/core/Collections.h"

namespace vobrk {

namespace {

void AddBuffs(PropertyHolder& holder, const std::vector<std::string>& buffs,
              std::vector<int>& buffIndexList) {
    for (const std::string& buff : buffs) {
        buffIndexList.push_back(holder.skillController->AddBuffSkill(buff, holder.index, 0));
    }
}

void RemoveBuffs(PropertyHolder& holder, std::vector<int>& buffIndexList) {
    for (int buff : std::exchange(buffIndexList, {})) holder.skillController->DeleteBuffSkill(buff);
}

}  // namespace

void BaseCard::Init(const CardConfigRow* row) {
    this->row = row;
    buffIndexList.clear();
    pickUpHolderSet.clear();
}

void BaseCard::PickUpCard(PropertyHolder& holder) {
    if (Utils::ArrayContain(pickUpHolderSet, holder.index)) {
        holder.equipmentManager->isPickUpSameCard = true;
    } else {
        pickUpHolderSet.push_back(holder.index);
    }
    AddBuffs(holder, row->BuffSkill, buffIndexList);
    holder.equipmentManager->isPickUpSameCard = false;
}

void BaseCard::ThrowCard(PropertyHolder& holder) {
    holder.equipmentManager->isPickUpSameCard = true;
    RemoveBuffs(holder, buffIndexList);
    holder.equipmentManager->isPickUpSameCard = false;
}

void BaseCardCombo::AddCombo(PropertyHolder& holder) { AddBuffs(holder, row->BuffSkill, buffIndexList); }
void BaseCardCombo::RemoveCombo(PropertyHolder& holder) { RemoveBuffs(holder, buffIndexList); }

std::string BaseCard::ToString() const {
    return Text("{0}_{1}__{2}", row->ID, Join(buffIndexList, "$"), Join(pickUpHolderSet, "$"));
}
std::string BaseCardCombo::ToString() const { return Text("{0}_{1}", row->ID, Join(buffIndexList, "$")); }

}  // namespace vobrk
