#include <array>

#include "game/battle/players/CustomLockvaneManager.h"
#include "game/config/PlainLooks.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Skins.h"
#include "game/core/SceneName.h"
#include "game/lockstep/Wire.h"
#include "game/protocol/records/MySeasonData.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/run/loadouts/PetUtil.h"
#include "game/run/loadouts/TalentUtil.h"

// What each player brings into a battle, as the room knows it.
namespace vobrk {

namespace {

std::string Or(std::string text, const char* usual) { return text.empty() ? usual : text; }

std::vector<const CardPackageConfig::Row*> Packages(const std::vector<int>& positions) {
    std::vector<const CardPackageConfig::Row*> rows;
    for (int position : positions) {
        if (auto* row = CardPackageConfig::Instance->GetAt(position)) rows.push_back(row);
    }
    return rows;
}

std::vector<int> CardPositions(std::span<const std::string_view> names) {
    std::vector<int> positions;
    for (std::string_view name : names) positions.push_back(CardConfig::Instance->GetListIndex(name));
    return positions;
}

// A setting of a developers' room; null: nothing is set.
const RoomState::Bytes* Option(EditorCustomSetting name) {
    auto value = Run().editorCustomSettingDic.find(name);
    return value == Run().editorCustomSettingDic.end() ? nullptr : &value->second;
}

// The decks of the tutorial.
constexpr std::array<std::string_view, 15> FirstStageDeck = {"Fire_FlameFusionCard3",
                                                             "Fire_UseSkillTriggerFireMatrixCard3",
                                                             "Frozen_IceGodCard3",
                                                             "Summon_FrostDrakeEggCard3",
                                                             "Light_AngelSwordCard3",
                                                             "Thunder_ZeusSpearCard3",
                                                             "Fire_AccumlateBurningCard3",
                                                             "Dark_SkeletonFlavourCard3",
                                                             "Poisoning_AttackCollateralPoisoningCard3",
                                                             "Dark_ShadowBallCard3",
                                                             "Thunder_GeneralCrabBannerCard3",
                                                             "Fire_WindbreakerCard3",
                                                             "Dark_AttSummonSkeletonArcherCard3",
                                                             "Dark_AddSkeletonArcherTimeCard3",
                                                             "Dark_AddSkeletonArcherSkillCard3"};
constexpr std::array<std::string_view, 7> PrologueDeck = {
    "Summon_GangMusketeersCard", "Summon_GangCleanerCard", "Summon_GangsterBaseballPlayerCard",
    "Summon_AgateCard",          "Summon_ShellBladeCard",  "Summon_StarfishAmuletCard",
    "Summon_AowuAowuCard"};

}  // namespace

const PropertyConfigRow* CustomLockvaneManager::Keep(PropertyConfigRow row) {
    return rows.emplace_back(std::make_unique<const PropertyConfigRow>(std::move(row))).get();
}

const PropertyConfigRow* CustomLockvaneManager::GetPlayerProerptyConfig(int ownerId) const {
    auto role = RoomState::Of(Run().playerRoleDataDic, ownerId);
    return role ? MyRoleData::GetPropertyConfig(*role) : nullptr;
}

std::string CustomLockvaneManager::GetPlayerPrefabName(int id) const {
    auto role = RoomState::Of(Run().playerRoleDataDic, id);
    if (!role) return {};
    return role->role;
}

const PropertyConfigRow* CustomLockvaneManager::GetTalent(const PropertyConfigRow* row, int ownerId,
                                                          Additions& additions) {
    additions.clear();
    auto role = RoomState::Of(Run().playerRoleDataDic, ownerId);
    // The entity may be another character than the one that the player brought.
    if (role && role->role == TalentUtil::NormalizePropertyConfig(row->ID)) {
        role->GetStrengthenAdditionList(additions);
        TalentUtil::RoleTalentAdditionRow(*role, additions);
    }
    if (auto season = RoomState::Of(Run().seasonDataDic, ownerId))
        TalentUtil::SeasonTalentAdditionRow(*season, additions);
    return Keep(PropertyAdditionUtil::CreateNewRow(*row, additions));
}

const PropertyConfigRow* CustomLockvaneManager::GetPet(const PropertyConfigRow* row, bool isPet, int ownerId,
                                                       Additions& additions) {
    auto pet = GetMyPet(ownerId);
    if (!pet) return row;
    Additions ofPet;
    row = Keep(PetUtil::GetPropertyRow(*row, isPet, *pet, ofPet));
    additions.insert(additions.end(), ofPet.begin(), ofPet.end());  // adds to those of the talents
    return row;
}

RoomState::Strings CustomLockvaneManager::GetRelics(int ownerId) const {
    return RoomState::Of(Run().playerMyRelicsDic, ownerId);
}

std::shared_ptr<const MyPetData> CustomLockvaneManager::GetMyPet(int id) const {
    return RoomState::Of(Run().playerMyPetDic, id);
}

const SkinConfigRow* CustomLockvaneManager::GetPlayerSkin(int id) const {
    auto role = RoomState::Of(Run().playerRoleDataDic, id);
    if (!role || role->curSkin == 0) return nullptr;
    return SkinConfig::Instance->TryGet(role->role + std::to_string(role->curSkin));
}

const CardConfigRow* CustomLockvaneManager::GetPlayerWearAchievement(int id) const {
    return CardConfig::Instance->TryGet(RoomState::Of(Run().playerWearAchievementDic, id));
}

CustomLockvaneManager::Cards CustomLockvaneManager::GetPlayerOwnTitleCardReward(int id) const {
    Cards cards;
    const Strings titles = RoomState::Of(Run().playerTitleDic, id);
    for (size_t i = 1; i < titles.size(); i++) {
        auto* title = PlayerTitleConfig::Instance->TryGet(titles[i]);
        auto* card = title ? CardConfig::Instance->TryGet(title->OwnedGetCardID) : nullptr;
        if (card) cards.push_back(card);
    }
    return cards;
}

const CardConfigRow* CustomLockvaneManager::GetPlayerWearTitleCardReward(int id) const {
    const Strings titles = RoomState::Of(Run().playerTitleDic, id);
    auto* title = titles.empty() ? nullptr : PlayerTitleConfig::Instance->TryGet(titles[0]);
    return title ? CardConfig::Instance->TryGet(title->WearingGetCardID) : nullptr;
}

std::string CustomLockvaneManager::GetPlayerWeapon(int id) const {
    return RoomState::Of(Run().playerWeaponDic, id);
}
std::string CustomLockvaneManager::GetPlayerForgingBottle(int id) const {
    return RoomState::Of(Run().playerForgingBottleDic, id);
}
std::string CustomLockvaneManager::GetPlayerOutEffect(int id) const {
    return Or(RoomState::Of(Run().PlayerOutEffectDic, id), "0");
}
RoomState::Strings CustomLockvaneManager::GetPlayerShipEffect(int id) const {
    return RoomState::Of(Run().PlayerShipEffectDic, id);
}
std::string CustomLockvaneManager::GetPlayerTrailEffect(int id) const {
    return Or(RoomState::Of(Run().PlayerTrailEffectDic, id), "OriginEffect");
}
std::string CustomLockvaneManager::GetPlayerHeadFrame(int id) const {
    return Or(RoomState::Of(Run().PlayerHeadFrameDic, id), PlainLooks::frame);
}

const CarriedData* CustomLockvaneManager::GetPlayerDataDic(int id) const {
    auto carried = Run().playerDataDic.find(id);
    return carried == Run().playerDataDic.end() ? nullptr : &carried->second;
}

CarriedData& CustomLockvaneManager::GetNextPlayerDataDic(int id) {
    auto [next, isNew] = nextPlayerDataDic.try_emplace(id);
    const CarriedData* carried = isNew ? GetPlayerDataDic(id) : nullptr;
    if (carried) next->second = *carried;
    return next->second;
}

PlayerConnection CustomLockvaneManager::GetPlayerConnection(int id) const {
    return RoomState::Of(Run().playerConnectionStateDic, id);
}
std::string CustomLockvaneManager::GetPlayerAIBehaviour(int id) const {
    return Or(RoomState::Of(Run().playerAIBehaviourTreeDic, id), "OfflinePlayerAITree");
}
std::string CustomLockvaneManager::GetPlayerName(int id) const {
    return RoomState::Of(Run().playerNameDic, id);
}

// --- Cards

CustomLockvaneManager::CardPackages CustomLockvaneManager::GetBaseCardPackage() const {
    auto* option = Option(EditorCustomSetting::CustomBaseCardPackage);
    if (option && !option->empty()) {
        StreamBuffer buffer(*option);
        return Packages(Protocol16::DeserializeIntArray(buffer));
    }
    CardPackages packages;
    for (auto& id : BaseSettingConfig::Instance->Get("BaseCardPackage")->Value2) {
        packages.push_back(CardPackageConfig::Instance->Get(id));
    }
    return packages;
}

CustomLockvaneManager::CardPackages CustomLockvaneManager::GetSelectRandomCardPackage(int id) const {
    return Packages(RoomState::Of(Run().playerSelectRandomCardPackageDic, id));
}

CustomLockvaneManager::CardPackages CustomLockvaneManager::GetRandomCardPackage(int id) const {
    return Packages(RoomState::Of(Run().playerTotalRandomCardPackageDic, id));
}

int CustomLockvaneManager::GetRandomType() const {
    auto* option = Option(EditorCustomSetting::CustomCardPackageRandomType);
    if (!option || option->empty())
        return BaseSettingConfig::Instance->Get("CardPackageRandomType")->Value1;
    StreamBuffer buffer(*option);
    return Protocol16::DeserializeInteger(buffer);
}

RoomState::Ints CustomLockvaneManager::GetPlayerSelectCardPackageCard(int id) const {
    return RoomState::Of(Run().playerSelectedCardPackageCardDic, id);
}

std::string CustomLockvaneManager::GetHookCardRewardRandomConfig() const {
    return Run().hookCardRewardRandomConfig;
}

RoomState::Ints CustomLockvaneManager::GetNewCardPackage(int id) const {
    if (auto* option = Option(EditorCustomSetting::NewCardPackge)) {
        if (option->empty() || option->front() != 1) return {};
        const Ints deck = RoomState::Of(Run().playerNewCardPackageDic, id);
        if (!deck.empty() || SceneName::IsDreamDramaMapOrIDB()) return deck;
        auto& usual = BaseSettingConfig::Instance->Get("EditorNewCardPackageBaseCard")->Value2;
        return CardPositions(std::vector<std::string_view>(usual.begin(), usual.end()));
    }
    if (SceneName::IsBeginnerGuide1()) return CardPositions(FirstStageDeck);
    if (SceneName::IsPrologue()) return CardPositions(PrologueDeck);
    return {};
}

// --- Teams of a season

float CustomLockvaneManager::GetAddSeasonScorePercent(int id) const {  // allowed: for the results
    auto season = RoomState::Of(Run().seasonDataDic, id);
    if (!season || season->seasonTeamID == 0) return 0;
    int mates = 0;
    for (auto& [other, data] : Run().seasonDataDic)
        mates += other != id && data->seasonTeamID == season->seasonTeamID;
    return season->GetAddSeasonScorePercent(mates);
}

bool CustomLockvaneManager::GetSeasonIsHavePrivilegeCard(int id) const {
    auto season = RoomState::Of(Run().seasonDataDic, id);
    return season && season->isHavePrivilegeCard;
}

}  // namespace vobrk
