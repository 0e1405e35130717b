#include "game/account/TownPlaces.h"

#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

using enum UnlockItem;
constexpr std::string_view qualification = "gps_QualificationTesting";

const TownPlace places[] = {
    {"gps_trophy", {Achievement}, "^^KateUnopenTalk.asset", "LobbyUI_Achievement", "AchievementNotification"},
    {"gps_mailbox", {}, "", "LobbyUI_Mail", "MailNotification"},
    {"gps_keeper", {}, "", "LobbyUI_CardBox", "NewCardPackageNotification"},
    {"gps_misson", {EveryDayMission}, "", "HuntingActivity_DailyTask", "HuntingActivityNotification"},
    {"gps_role", {Strength}, "^^AliceUnopenTalk.asset"},
    {"gps_InscriptionStone", {CardBox}, "^^NewCardPackageShopUnopenTalk.asset"},
    {"gps_Aragorn", {TrainingRoom}, "^^AragornUnopenTalkTalk.asset"},
    {"gps_Relics",
     {RelicsCollection},
     "^^RelicsUnopenTalk.asset",
     "LobbyUI_Relics",
     "RelicsCollectionNotification"},
    {"gps_CardBox", {CardBox}, "^^WaterUnopenTalk.asset", "LobbyUI_CardBox", "NewCardPackageNotification"},
    {"gps_StarBar",
     {FactorNpc, ChapterII},
     "^^FactorUnopenTalk.asset",
     "LobbyUI_FactorBag",
     "FactorBackpackNotification"},
    {"gps_bloodmage", {Strength}, "^^BloodMageUnopenTalk.asset"},
    {"gps_bowman", {Strength}, "^^BowmanUnopenTalk.asset"},
    {"gps_scat", {Strength}, "^^ScatUnopenTalk.asset"},
    {"gps_Old", {Strength}, "^^OldUnopenTalk.asset"},
    {"gps_Bubble", {Strength}, "^^BubbleUnopenTalk.asset"},
    {"gps_CommanderLin", {Strength}, "^^CommanderLinUnopenTalk.asset"},
    {"gps_Lillian", {Strength}, "^^LillianUnopenTalk.asset"},
    {"gps_Lilu", {Strength}, "^^LiluUnopenTalk.asset"},
    {"gps_rank", {Tower}},
    {"gps_dark", {EndlessMap}},
    {"gps_forge", {ForgingWeapon}, "^^ForgerUnopenTalk.asset"},
    {"gps_medicament", {ForgingPotion}, "^^NamiUnopenTalk.asset"},
    {"gps_Dock", {ShipEffect}, "^^SeeyaUnopenTalk.asset"},
    {"gps_PetNPC", {Pets}, "^^NPCPetTalk.asset", "LobbyUI_Sigil", "NewPetSigilExtractNotification"},
    {"gps_PetSigilSummonStone", {SigilExtract}, "^^NPCPetSummonedUnlockTalk.asset"},
    {qualification},
};

}  // namespace

bool TownPlace::IsOpen() const {
    constexpr int starsOfCards = 99;
    const UserDataManager& user = *UserDataManager::Instance();
    if (mark == qualification) return user.newCardPackageData.GetCardTotalStarLevel() > starsOfCards;
    return std::ranges::all_of(needs, [&](UnlockItem item) { return user.unlockItemSet.contains(item); });
}

const TownPlace* TownPlace::Of(std::string_view sprite) {
    const auto* place = std::ranges::find(places, sprite.substr(sprite.rfind('/') + 1), &TownPlace::mark);
    return place == std::end(places) ? nullptr : place;
}

std::string_view TownPlace::RedDotOf(std::string_view sprite) {
    const TownPlace* place = Of(sprite);
    return place && place->IsOpen() ? place->redDot : "";
}

}  // namespace vobrk
