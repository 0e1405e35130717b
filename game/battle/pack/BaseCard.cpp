#include "game/battle/pack/BaseCard.h"

#include "engine/base/Raised.h"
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

bool BaseCard::PickUpCard(PropertyHolder& holder) {
    const bool hadIt = Utils::ArrayContain(pickUpHolderSet, holder.index);
    if (!hadIt) pickUpHolderSet.push_back(holder.index);
    const Raised isSame(holder.equipmentManager->isPickUpSameCard, hadIt);
    AddBuffs(holder, row->BuffSkill, buffIndexList);
    return !hadIt;
}

void BaseCard::ThrowCard(PropertyHolder& holder) {
    const Raised isSame(holder.equipmentManager->isPickUpSameCard);
    RemoveBuffs(holder, buffIndexList);
}

void BaseCardCombo::AddCombo(PropertyHolder& holder) { AddBuffs(holder, row->BuffSkill, buffIndexList); }
void BaseCardCombo::RemoveCombo(PropertyHolder& holder) { RemoveBuffs(holder, buffIndexList); }

std::string BaseCard::ToString() const {
    return Text("{0}_{1}__{2}", row->ID, Join(buffIndexList, "$"), Join(pickUpHolderSet, "$"));
}
std::string BaseCardCombo::ToString() const { return Text("{0}_{1}", row->ID, Join(buffIndexList, "$")); }

}  // namespace vobrk
