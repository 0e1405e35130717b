#include "service/RoomKeys.h"

#include <algorithm>

#include "game/online/ClientCodes.h"

namespace vobrk {

namespace {

constexpr std::string_view ofService[] = {"RoomCode", "startTime", "isNewServer"};

// What a player brings into a run.
constexpr std::string_view ofOwner[] = {"PlayerName",
                                        "PlayerRoleData",
                                        "PlayerRelicsData",
                                        "PlayerPetData",
                                        "PlayerWeapon",
                                        "DailyTask",
                                        "AchievemenetTask",
                                        "WearAchievement",
                                        "PlayerOutEffect",
                                        "PlayerShipEffect",
                                        "PlayerTrailEffect",
                                        "PlayerHeadFrame",
                                        "PlayerTitle",
                                        "SeasonData",
                                        "PlayerForgingBottle",
                                        "PlayerAstrolabeLevel",
                                        "PlayerSelectLightFactor"};

// Also brought, but from then on whoever leads carries it from scene to scene.
constexpr std::string_view carriedOn[] = {
    "playerData",           "PlayerReviveTime",        "PlayerConnectionState",   "AIBehaviourTree",
    "RandomCardPackage",    "SelectRandomCardPackage", "SelectedCardPackageCard", "NewCardPackage",
    "RandomCardRewardTimes"};

constexpr std::string_view deck = "NewCardPackage";

// By which a room begins anew; the last one says which cards everybody brings.
constexpr std::string_view sceneToken = "SyncedDataSceneName";
constexpr std::string_view ofNewcomer[] = {"isSend", "isReadyAll", "playTime", sceneToken,
                                           "EditorRoomCustomSetting3"};

bool Has(const auto& names, std::string_view name) { return std::ranges::count(names, name) > 0; }

}  // namespace

NumberedName::NumberedName(std::string_view key) {
    const size_t end = key.find_last_not_of("0123456789") + 1;
    name = key.substr(0, end);
    number = key.substr(end);
}

bool RoomWriter::MayWrite(const Hashtable::Key& key) const {
    if (key.code == GamePropertyKey::MasterClientId || Has(ofService, key.name)) return false;
    const NumberedName part(key.name);
    const bool isOwners = Has(ofOwner, part.name);
    const bool isBrought = hasBegun ? growsDeck && part.name == deck : isOwners || Has(carriedOn, part.name);
    if (isBrought && part.number == std::to_string(number)) return true;
    // The numbers from 50 on are players that the computer plays.
    if (isOwners && (part.number.size() != 2 || part.number < "50")) return false;
    return isLeading || (isGathering && Has(ofNewcomer, key.name) && (isNew || key.name != sceneToken));
}

}  // namespace vobrk
