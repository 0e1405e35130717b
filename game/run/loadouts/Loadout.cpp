#include "game/run/loadouts/Loadout.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/config/GameType.h"
#include "game/config/PlainLooks.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Tasks.h"
#include "game/config/tables/Weapons.h"
#include "game/protocol/messages/CardMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/records/MyPetData.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/protocol/records/MySeasonData.h"
#include "game/run/loadouts/RelicStrength.h"
#include "game/run/loadouts/WeaponSerialize.h"

namespace vobrk {

namespace {

using Strings = RoomState::Strings;
using Ints = RoomState::Ints;

// Sorts the lists, since they may arrive in another order. So the client's result is the same as the
// service's.
MyRoleData HeroOf(const S2C_Login& account, const std::string& name) {
    auto owned = std::ranges::find(account.roleData, name, &S2C_RoleData::role);
    if (owned == account.roleData.end() || owned->roleLevel < 0) return {};
    S2C_RoleData hero = *owned;
    // An empty list isn't written like a missing one. This keeps whichever the account has, since earlier
    // services compare it.
    hero.skinArray.clear();
    std::ranges::sort(hero.strengthenId);
    std::erase_if(hero.talentPageArray, [](const TalentPageData& page) { return !page.isWear; });
    for (TalentPageData& page : hero.talentPageArray) {
        std::erase_if(page.talentDataArray, [](const S2C_TalentData& talent) { return talent.level < 1; });
        std::ranges::sort(page.talentDataArray, {}, &S2C_TalentData::talentId);
    }
    std::erase_if(hero.talentPageArray, [](auto& page) { return page.talentDataArray.empty(); });
    return MyRoleData(hero);
}

int LevelOf(const S2C_Login& account, const std::string& card) {
    auto owned = std::ranges::find(account.newCardDataArray, card, &NewCardData::newCardPackageConfig);
    return owned == account.newCardDataArray.end() ? 0 : owned->level;
}

// The chosen deck, with each card's level.
Strings DeckOf(const S2C_Login& account) {
    Strings cards;
    auto page = std::ranges::find(account.NewCardPageDataArray, true, &NewCardPageData::isWear);
    if (page == account.NewCardPageDataArray.end()) return cards;
    for (const std::string& card : page->newCardPackageConfig) {
        const int level = LevelOf(account, card);
        cards.push_back(level > 0 ? card + std::to_string(level) : card);
    }
    return cards;
}

Ints PositionsOf(const Strings& cards) {
    Ints positions;
    for (const std::string& card : cards) {
        const int position = CardConfig::Instance->TryGetListIndex(card);
        if (position >= 0) positions.push_back(position);
    }
    return positions;
}

// In the echo dream the deck doesn't wake up card by card: players begin with all of it.
CarriedData DreamOf(const Strings& deck) {
    CarriedData carried;
    if (deck.empty()) return carried;
    carried[SerializeKey::EquipmentManagerCardPackage] = Join(deck, "%");
    carried[SerializeKey::PropertyCardPackageEnergy] = "11451";
    return carried;
}

std::string AchievementCardOf(const S2C_Login& account) {
    auto worn = std::ranges::find(account.achievementData, true, &S2C_AchievementData::isWear);
    const auto* row = worn == account.achievementData.end()
                          ? nullptr
                          : AchievementConfig::Instance->TryGet(worn->achievementId);
    return row ? row->CardConfig : "";
}

Strings TitlesOf(const S2C_Login& account) {
    Strings titles{account.playerTitle.empty() ? PlainLooks::title : account.playerTitle};
    for (const std::string& title : account.headInfo.playerTitleArray) titles.push_back(title);
    return titles;
}

Strings RelicsOf(const S2C_Login& account) {
    const S2C_RelicsCondition& told = account.relicCondition;
    std::map<int, int> conditions;
    for (size_t i = 0; i < std::min(told.conditionID.size(), told.num.size()); i++)
        conditions[told.conditionID[i]] = told.num[i];
    return RelicStrength::OfAll(account.relicData, conditions);
}

MyPetData PetOf(const S2C_Login& account) {
    auto worn = std::ranges::find(account.petdata, true, &S2C_PetData::iswear);
    return worn == account.petdata.end() ? MyPetData() : MyPetData(*worn);
}

Strings PotionsOf(const S2C_Login& account) {
    Strings potions;
    for (const std::string& potion : account.potionSerialize) {
        if (ForgingConfig::Instance->ContainsKey(potion)) potions.push_back(potion);
    }
    return potions;
}

// In the otherworld there is no deck. Instead, the total level of the collection's cards gives potions, and
// more redraws of rewards.
struct Camp {
    Strings potions;
    int moreRewardTimes = 0;
};
Camp CampOf(const S2C_Login& account) {
    Camp camp;
    const NewIDBConfigRow& row = *NewIDBConfig::Instance->Get(account.idbNumberOfPeriods);
    const int stars = StarsOf(account);
    for (size_t i = 0; i < row.StarIDBUnlockNum.size() && stars >= row.StarIDBUnlockNum[i]; i++) {
        if (BottleConfig::Instance->TryGet(row.StarIDBConfig.at(i)))
            camp.potions.push_back(row.StarIDBConfig[i]);
    }
    if (stars >= row.StarIDBUnlockNum.at(3))
        camp.moreRewardTimes = BaseSettingConfig::Instance->Get("IDBMoreRandomTimes")->Value1;
    return camp;
}

// What players gain in a season only acts in the season's own runs. But some tasks always need to know the
// player's team.
MySeasonData SeasonOf(const S2C_Login& account, int gameType) {
    const MySeasonData season(account.seasonAdventureData);
    if (gameType == GameType::SeasonAdventure) return season;
    MySeasonData team;
    team.seasonTeamID = season.seasonTeamID;
    return team;
}

}  // namespace

int StarsOf(const S2C_Login& account) {
    int stars = 0;
    for (const NewCardPackageConfigRow& card : NewCardPackageConfig::Instance->rowList()) {
        if (card.ID != "BeginnerGuideBloodMageCard" && !CardConfig::Instance->Get(card.ID)->IsCollect)
            stars += LevelOf(account, card.ID);
    }
    return stars;
}

RoomProperties LoadoutOf(const S2C_Login& account, const std::string& hero, int gameType, int number) {
    constexpr int rewardTimes = 15;
    RoomProperties brought;
    auto bring = [&](auto member, const auto& value) { brought.Set(member, number, value); };
    bring(&RoomState::playerRoleDataDic, std::make_shared<const MyRoleData>(HeroOf(account, hero)));
    bring(&RoomState::playerWearAchievementDic,
          gameType == GameType::ActivityGamePlay ? "" : AchievementCardOf(account));
    bring(&RoomState::playerTitleDic, TitlesOf(account));
    bring(&RoomState::playerMyRelicsDic, RelicsOf(account));
    bring(&RoomState::playerMyPetDic, std::make_shared<const MyPetData>(PetOf(account)));
    bring(&RoomState::playerWeaponDic, KnownWeapons(account.weaponSerialize));
    bring(&RoomState::playerAstrolabeLevelDic, account.astrolabeLevel);

    const bool hasDeck = gameType != GameType::DreamDrama && gameType != GameType::IDB;
    const Strings deck = hasDeck ? DeckOf(account) : Strings();
    bring(&RoomState::playerNewCardPackageDic, PositionsOf(deck));
    bring(&RoomState::playerDataDic, gameType == GameType::EchoDream ? DreamOf(deck) : CarriedData());

    // Nobody has been revived yet, and the AI plays for nobody.
    bring(&RoomState::playerReviveTimeDic, 0);
    bring(&RoomState::playerConnectionStateDic, PlayerConnection::Normal);
    bring(&RoomState::playerAIBehaviourTreeDic, "");

    Camp camp;
    if (gameType == GameType::IDB) camp = CampOf(account);
    Strings& potions = camp.potions;
    for (const std::string& potion : PotionsOf(account)) potions.push_back(potion);
    bring(&RoomState::playerForgingBottleDic, Join(potions, "%"));
    bring(&RoomState::randomCardRewardTimesDic, rewardTimes + camp.moreRewardTimes);
    bring(&RoomState::seasonDataDic, std::make_shared<const MySeasonData>(SeasonOf(account, gameType)));
    return brought;
}

}  // namespace vobrk
