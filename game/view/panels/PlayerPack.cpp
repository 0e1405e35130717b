#include "game/view/panels/PlayerPack.h"

#include <algorithm>

#include "engine/base/BaseTypeTranslate.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Skins.h"

namespace vobrk {

namespace {

using Texts = std::vector<std::string>;

Texts Entries(const std::string& text, char separator) {
    return text.empty() ? Texts() : Split(text, separator);
}

// What the run carries along if its scene doesn't. Until something is carried, the player has the things they
// began with.
struct Carried {
    const CustomLockvaneManager& scene = *CustomLockvaneManager::instance();
    int player;
    const PropertyConfigRow* hero = scene.GetPlayerProerptyConfig(player);

    std::string Get(SerializeKey key, const std::string& atFirst) const {
        const CarriedData* data = scene.GetPlayerDataDic(player);
        const auto entry = data ? data->find(key) : CarriedData::const_iterator();
        return data && entry != data->end() ? entry->second : atFirst;
    }
    Texts Weapons() const {
        std::string text = scene.GetPlayerWeapon(player);
        std::ranges::replace(text, '$', '%');
        Texts atFirst = Split(text, '%');
        if (atFirst[0].empty() || atFirst[0] == "1^") {
            const SkinConfigRow* skin = scene.GetPlayerSkin(player);
            atFirst[0] =
                hero && !hero->BaseWeapon.empty() ? hero->BaseWeapon + "^" + (skin ? skin->ID : "") : "";
        }
        Texts weapons{Get(SerializeKey::EquipmentManagerWeapon, atFirst[0])};
        atFirst.erase(atFirst.begin());
        for (const std::string& spare :
             Entries(Get(SerializeKey::EquipmentManagerExtraWeapon, Join(atFirst, "%")), '%'))
            weapons.push_back(spare);
        return weapons;
    }
    int SpareWeapons() const {
        return BaseTypeTranslate::ToInt(Get(SerializeKey::EquipmentManagerExtraWeaponMaxNum,
                                            std::to_string(hero ? hero->ExtraWeaponNum : 0)));
    }
    std::vector<const CardConfigRow*> Cards() const {
        std::vector<const CardConfigRow*> cards = scene.GetPlayerOwnTitleCardReward(player);
        cards.push_back(scene.GetPlayerWearTitleCardReward(player));
        cards.push_back(scene.GetPlayerWearAchievement(player));
        for (auto key :
             {SerializeKey::EquipmentManagerPickUpCard, SerializeKey::EquipmentManagerRewardCard}) {
            for (const std::string& id : Entries(Get(key, ""), '%'))
                cards.push_back(CardConfig::Instance->TryGet(id));
        }
        std::erase(cards, nullptr);
        return cards;
    }
};

}  // namespace

PlayerPack::PlayerPack() {
    const PropertyHolder* player = PropertyManager::LocalPlayer();
    const EquipmentManager* pack = player ? player->equipmentManager : nullptr;
    if (!pack) return;
    const Carried carried{.player = player->owner->id};
    const auto isLive = PlayerDataSerializeUtil::CheckNeedSerialize;

    if (isLive(SerializeKey::EquipmentManagerPickUpCard)) {
        for (auto& [card, count] : pack->cardNumDic) cards.cardNumDic[card] = count;
    } else {
        for (const CardConfigRow* card : carried.Cards()) cards.AddCardNumDic(card);
    }

    const bool hasWeapons = isLive(SerializeKey::EquipmentManagerWeapon);
    weapons = hasWeapons ? pack->CarriedWeapons() : carried.Weapons();
    const int spare = hasWeapons ? pack->extraWeaponMaxNum : carried.SpareWeapons();
    weapons.resize(std::max<size_t>(weapons.size(), spare + 1));
    const auto free = std::ranges::find(weapons, "");
    freeWeapon = free != weapons.end() ? static_cast<int>(free - weapons.begin()) : spare > 0;
    cards.SetWeaponSerialize(weapons[0]);
    cards.RefreshComboList();

    if (!isLive(SerializeKey::BaseSkillControllerSkillHolder)) {
        skillHolder = carried.Get(SerializeKey::BaseSkillControllerSkillHolder,
                                  carried.hero ? carried.hero->BaseSkillHolder : "");
    } else if (player->skillController) {
        CarriedData leaving;  // asks for what the hero will carry on, since another shape has another skill
        player->skillController->Serialize(leaving);
        skillHolder = leaving[SerializeKey::BaseSkillControllerSkillHolder];
    }
}

}  // namespace vobrk
