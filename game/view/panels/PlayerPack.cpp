#include "game/view/panels/PlayerPack.h"

#include <algorithm>

#include "engine/base/BaseTypeTranslate.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/SkillHolders.h"
#include "game/core/TextUtils.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

namespace {

using Texts = std::vector<std::string>;

// What the run carries along while its scene doesn't.
std::string Carried(int player, SerializeKey key) {
    const auto& all = RoomCustomDataManager::Instance()->playerDataDic;
    const auto data = all.find(player);
    if (data == all.end()) return {};
    const auto entry = data->second.find(key);
    return entry == data->second.end() ? "" : entry->second;
}

Texts Entries(const std::string& text, char separator) {
    return text.empty() ? Texts() : Split(text, separator);
}

}  // namespace

PlayerPack::PlayerPack() {
    const PropertyHolder* player = PropertyManager::Instance()->localPlayer.Get();
    const EquipmentManager* pack = player ? player->equipmentManager : nullptr;
    if (!pack) return;
    const int id = player->owner->id;
    const auto isLive = PlayerDataSerializeUtil::CheckNeedSerialize;

    if (isLive(SerializeKey::EquipmentManagerPickUpCard)) {
        for (auto& [card, count] : pack->cardNumDic) cards.cardNumDic[card] = count;
    } else {
        for (auto key :
             {SerializeKey::EquipmentManagerPickUpCard, SerializeKey::EquipmentManagerRewardCard}) {
            for (const std::string& card : Entries(Carried(id, key), '%')) {
                if (auto* row = CardConfig::Instance->TryGet(card)) cards.AddCardNumDic(row);
            }
        }
    }

    int spare = pack->extraWeaponMaxNum;
    if (isLive(SerializeKey::EquipmentManagerWeapon)) {
        weapons = pack->CarriedWeapons();
    } else {
        const std::string most = Carried(id, SerializeKey::EquipmentManagerExtraWeaponMaxNum);
        if (!most.empty()) spare = BaseTypeTranslate::ToInt(most);
        weapons = {Carried(id, SerializeKey::EquipmentManagerWeapon)};
        for (const std::string& one : Entries(Carried(id, SerializeKey::EquipmentManagerExtraWeapon), '%')) {
            weapons.push_back(one);
        }
    }
    weapons.resize(std::max<size_t>(weapons.size(), spare + 1));
    const auto free = std::ranges::find(weapons, "");
    freeWeapon = free != weapons.end() ? static_cast<int>(free - weapons.begin()) : spare > 0;
    cards.SetWeaponSerialize(weapons[0]);
    cards.RefreshComboList();

    if (!isLive(SerializeKey::BaseSkillControllerSkillHolder)) {
        skillHolder = Carried(id, SerializeKey::BaseSkillControllerSkillHolder);
    } else if (player->skillController && player->skillController->skillHolder) {
        skillHolder = player->skillController->skillHolder->row->Id;
    }
}

}  // namespace vobrk
