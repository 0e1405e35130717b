#include "game/account/UserDataManager.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Skins.h"
#include "game/config/tables/Tasks.h"
#include "game/core/Collections.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/loadouts/TalentUtil.h"
#include "game/session/lobby/LobbyCustomLockvaneManager.h"

// What the player brings into the town, as the account has it.
namespace vobrk {

namespace {

const CardConfigRow* CardOf(const std::string& title, std::string PlayerTitleConfigRow::*column) {
    auto* row = PlayerTitleConfig::Instance->TryGet(title);
    return row ? CardConfig::Instance->TryGet(row->*column) : nullptr;
}

}  // namespace

const PropertyConfigRow* LobbyCustomLockvaneManager::GetPlayerProerptyConfig(int ownerId) const {
    return ownerId ? User().GetCharacterCurPropertyConfig() : nullptr;
}

std::string LobbyCustomLockvaneManager::GetPlayerPrefabName(int) const { return User().userChooseHero; }

const SkinConfigRow* LobbyCustomLockvaneManager::GetPlayerSkin(int id) const {
    const MyRoleData* role = User().GetRole(GetPlayerPrefabName(id));
    if (!role || role->curSkin == 0) return nullptr;
    return SkinConfig::Instance->TryGet(role->role + std::to_string(role->curSkin));
}

const CardConfigRow* LobbyCustomLockvaneManager::GetPlayerWearAchievement(int) const {
    auto* worn = User().curWearAchievementRow;
    return worn ? CardConfig::Instance->TryGet(worn->CardConfig) : nullptr;
}

const CardConfigRow* LobbyCustomLockvaneManager::GetPlayerWearTitleCardReward(int) const {
    return CardOf(User().playerTitle, &PlayerTitleConfigRow::WearingGetCardID);
}

CustomLockvaneManager::Cards LobbyCustomLockvaneManager::GetPlayerOwnTitleCardReward(int) const {
    Cards cards;
    for (const std::string& title : User().playerTitleArray) {
        if (auto* card = CardOf(title, &PlayerTitleConfigRow::OwnedGetCardID)) cards.push_back(card);
    }
    return cards;
}

// Nothing comes from another scene, so the player gets the account's weapons.
const CarriedData* LobbyCustomLockvaneManager::GetPlayerDataDic(int) const {
    static const CarriedData nothing;
    return &nothing;
}

std::string LobbyCustomLockvaneManager::GetPlayerWeapon(int) const { return User().weaponSerialize; }

std::shared_ptr<const MyPetData> LobbyCustomLockvaneManager::GetMyPet(int id) const {
    auto player = LockvaneManager::LocalPlayer();
    if (!player || player->id != id) return nullptr;
    auto pet = std::ranges::find_if(User().petDataArray, [](const MyPetData& one) { return one.iswear; });
    return pet == User().petDataArray.end() ? nullptr : std::make_shared<MyPetData>(*pet);
}

std::string LobbyCustomLockvaneManager::GetPlayerForgingBottle(int) const {
    return Join(User().forgingBottlePickUpList, "%");
}

std::string LobbyCustomLockvaneManager::GetPlayerOutEffect(int) const {
    return User().CurOutEffect.empty() ? "0" : User().CurOutEffect;
}

RoomState::Strings LobbyCustomLockvaneManager::GetPlayerShipEffect(int) const {
    return {User().CurShipEffect.begin(), User().CurShipEffect.end()};
}

std::string LobbyCustomLockvaneManager::GetPlayerTrailEffect(int) const {
    return User().CurTrailEffect.empty() ? "OriginEffect" : User().CurTrailEffect;
}

std::string LobbyCustomLockvaneManager::GetPlayerHeadFrame(int) const { return User().playerHeadFrame; }

const PropertyConfigRow* LobbyCustomLockvaneManager::GetTalent(const PropertyConfigRow* row, int,
                                                               Additions& additions) {
    additions.clear();
    if (const MyRoleData* role = User().GetRole(TalentUtil::NormalizePropertyConfig(row->ID))) {
        role->GetStrengthenAdditionList(additions);
        TalentUtil::RoleTalentAdditionRow(*role, additions);
    }
    return Keep(PropertyAdditionUtil::CreateNewRow(*row, additions));
}

RoomState::Strings LobbyCustomLockvaneManager::GetRelics(int) const {
    return MyRelicsData::ToStringArray(User().relicsDataDic);
}

std::string LobbyCustomLockvaneManager::GetPlayerName(int) const { return QuillonNetwork::playerName(); }

}  // namespace vobrk
