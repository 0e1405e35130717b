#include "game/hud/results/Loadout.h"

#include <algorithm>

#include "game/battle/drops/Items.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/Weapons.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/protocol/records/MyPetData.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/UIColors.h"
#include "game/view/panels/GameItems.h"

namespace vobrk {

namespace {

using Gear = std::vector<GameItem>;

GameItem CardOf(const std::string& id) { return UIUtils::FindGameItem(static_cast<int>(ItemType::Card), id); }

Gear Weapons(const EquipmentManager& pack) {
    Gear weapons;
    auto add = [&](const BaseWeapon& weapon) {
        weapons.push_back(
            UIUtils::FindGameItem(static_cast<int>(ItemType::Weapon), weapon.weaponRow->WeaponName));
    };
    if (!pack.weapon) return weapons;
    add(*pack.weapon);
    if (!pack.extraWeaponList.empty()) add(*pack.extraWeaponList[0]);
    return weapons;
}

template <class Row>
GameItem CompanionOf(const Row& row, const std::string& icon, int rarity, const std::string& introduction) {
    GameItem item;
    item.icon = icon;
    item.rarity = rarity;
    item.tip = {row.Translate(row.Name_TxLocalize), row.Translate(introduction)};
    return item;
}

Gear PetWithSigils() {
    Gear goods;
    const auto player = LockvaneManager::LocalPlayer();
    const auto pet =
        player ? RoomState::Of(RoomCustomDataManager::Instance()->playerMyPetDic, player->id) : nullptr;
    if (!pet || !pet->row) return goods;
    goods.push_back(CompanionOf(*pet->row, pet->row->HeadPath, 0, pet->row->Introduce_TxLocalize));
    for (int id : pet->petgemarray) {
        const auto* sigil = id > 0 ? PetSigilConfig::Instance->TryGet(id) : nullptr;
        if (sigil)
            goods.push_back(
                CompanionOf(*sigil, sigil->UISprite, sigil->Rarity, sigil->Introduction_TxLocalize));
    }
    return goods;
}

}  // namespace

void Loadout::Item::Show(const GameItem& item) {
    frame->SetSprite("Panels/slot_" + std::to_string(item.rarity));
    icon->SetSprite(item.icon);
    UIUtils::SetTipsBtn(*frame, [tip = item.tip] { return tip; });
}

void Loadout::Show(const EquipmentManager& pack) {
    const auto active = pack.GetActiveCardPackageCard(true);
    cardItem.Fill(EquipmentManager::GetCardPackageCard(true),
                  [&](Item& item, const CardConfigRow* card, int) {
                      item.Show(CardOf(card->ID));
                      std::ranges::count(active, card) > 0 ? Utils::SetDarkNormal(*item.Root())
                                                           : Utils::SetDarkAuto(*item.Root(), 0.5f);
                  });
    deckObj->SetActive(cardItem.Count() > 0);
    bagItem.Fill(pack.GetPlayerBackPackCardList(),
                 [](Item& item, const std::string& card, int) { item.Show(CardOf(card)); });
    noCardsText->SetActive(bagItem.Count() == 0);
    Gear gear = Weapons(pack);
    std::ranges::move(PetWithSigils(), std::back_inserter(gear));
    gearItem.Fill(gear, [](Item& item, const GameItem& good, int) { item.Show(good); });
}

}  // namespace vobrk
