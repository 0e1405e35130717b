#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/config/GameType.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Weapons.h"
#include "game/protocol/records/MySeasonData.h"
#include "game/run/RoomCustomDataManager.h"

// What the account brings along into a room, where all clients read it to make the player.
namespace vobrk {

namespace {

constexpr int RandomRewardTimes = 15;

std::vector<S2C_DailyTaskData> AllTasks(const UserDataManager& user) {
    std::vector<S2C_DailyTaskData> all;
    const auto& season = user.seasonAdventureData.taskData;
    for (auto* tasks : {&user.dailyTaskDataArray, &user.magicBoxManualData.manualTask,
                        &user.weeklyActivityData.weeklyTaskData, &season.dailyTaskData,
                        &season.weeklyTaskData, &season.challengeTaskData, &user.playerReturnDailyTaskData}) {
        all.insert(all.end(), tasks->begin(), tasks->end());
    }
    return all;
}

// There the cards of the collection count only as a number, which adds potions.
void SetPotionsOfCollection(const UserDataManager& user, RoomCustomDataManager& run) {
    const NewIDBConfigRow& row = *NewIDBConfig::Instance->Get(user.idbNumOfPeriods);
    const int stars = user.newCardPackageData.GetCardTotalStarLevel();
    RoomState::Strings potions;
    for (size_t i = 0; i < row.StarIDBUnlockNum.size() && stars >= row.StarIDBUnlockNum[i]; i++) {
        if (BottleConfig::Instance->TryGet(row.StarIDBConfig.at(i))) potions.push_back(row.StarIDBConfig[i]);
    }
    potions.insert(potions.end(), user.forgingBottlePickUpList.begin(), user.forgingBottlePickUpList.end());
    run.SetPlayerBottle(potions);
    if (stars >= row.StarIDBUnlockNum.at(3)) {
        const int more = BaseSettingConfig::Instance->Get("IDBMoreRandomTimes")->Value1;
        run.SetPlayerRandomRewardTimes(RandomRewardTimes + more);
    }
}

void SetCardPackage(const UserDataManager& user, RoomCustomDataManager& run) {
    if (run.gameType == GameType::DreamDrama || run.gameType == GameType::IDB) {
        run.SetPlayerNewCardPackage({});
        if (run.gameType == GameType::IDB) SetPotionsOfCollection(user, run);
        return;
    }
    if (user.newCardPackageData.GetCurWearingPage() < 0) return;
    const std::vector<std::string> cards = user.newCardPackageData.GetWaringCards();
    RoomState::Ints positions;
    for (const std::string& card : cards) {
        const int position = CardConfig::Instance->TryGetListIndex(card);
        if (position >= 0) positions.push_back(position);
    }
    run.SetPlayerNewCardPackage(positions);
    if (run.gameType != GameType::EchoDream || cards.empty()) return;
    CarriedData& carried = run.playerDataDic[QuillonNetwork::player().ID()];
    carried[SerializeKey::EquipmentManagerCardPackage] = Join(cards, "%");
    carried[SerializeKey::PropertyCardPackageEnergy] = "11451";
}

}  // namespace

void TutorialMenuMgr::SyncMyDataToRoom() {
    UserDataManager& user = *UserDataManager::Instance();
    RoomCustomDataManager& run = *RoomCustomDataManager::Instance();
    run.SetPlayerName(user.astrolabeLevel);
    const std::string hero = user.userChooseHero;
    const size_t index = static_cast<size_t>(UserDataManager::characterNameIndexDic.at(hero));
    const bool isSpecial = run.gameType == GameType::ActivityGamePlay;
    run.SetPlyaerCharacter(user.roleDataArray.at(index), AllTasks(user), user.achievementDataArray,
                           isSpecial ? nullptr : user.curWearAchievementRow);
    run.SetPlayerRelics(MyRelicsData::ToStringArray(user.relicsDataDic));
    run.SetPlayerWeapon(user.weaponSerialize);
    run.SetPlayerBottle(user.forgingBottlePickUpList);
    auto pet = std::ranges::find_if(user.petDataArray, [](const MyPetData& one) { return one.iswear; });
    if (pet != user.petDataArray.end()) run.SetPlayerPet(*pet);

    RoomCustomDataManager::Appearance looks;
    looks.outEffect = user.CurOutEffect;
    looks.trailEffect = user.CurTrailEffect;
    looks.headFrame = user.playerHeadFrame;
    looks.shipEffect.assign(user.CurShipEffect.begin(), user.CurShipEffect.end());
    looks.titles = {user.playerTitle};
    looks.titles.insert(looks.titles.end(), user.playerTitleArray.begin(), user.playerTitleArray.end());
    run.SetPlayerAppearance(looks);
    run.SetPlayerRandomRewardTimes(RandomRewardTimes);
    run.SetEditorCustomSetting(EditorCustomSetting::NewCardPackge, {1});
    SetCardPackage(user, run);
    run.SetPlayerSeasonData(MySeasonData(user.seasonAdventureData));
    QuillonNetwork::player().SetNickName(QuillonNetwork::playerName());
}

}  // namespace vobrk
