#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/config/tables/Activities.h"
#include "game/config/tables/Tasks.h"
#include "game/core/SceneName.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/run/loadouts/Loadout.h"

// What the account brings along into a room, where all clients read it to make the player.
namespace vobrk {

namespace {

// All tasks that a run counts for. A task of the fire book has an id of its own, and counts like the task
// that its row names.
std::vector<S2C_DailyTaskData> AllTasks(const UserDataManager& user) {
    std::vector<S2C_DailyTaskData> all;
    const auto& season = user.seasonAdventureData.taskData;
    for (auto* tasks : {&user.dailyTaskDataArray, &user.magicBoxManualData.manualTask,
                        &user.weeklyActivityData.weeklyTaskData, &season.dailyTaskData,
                        &season.weeklyTaskData, &season.challengeTaskData, &user.playerReturnDailyTaskData}) {
        all.insert(all.end(), tasks->begin(), tasks->end());
    }
    for (S2C_DailyTaskData task : user.fireBookInfo.newYearTaskData) {
        const auto* row = FireBookConfig::Instance->TryGet(task.taskId);
        if (!row) continue;
        task.taskId = row->MultiTaskId;
        all.push_back(task);
    }
    return all;
}

// The account as a login would send it now, as far as it acts in battle.
S2C_Login AsTold(const UserDataManager& user) {
    S2C_Login account;
    for (const MyRoleData& role : user.roleDataArray) account.roleData.push_back(role.ToRoleData());
    for (const std::string& card : user.newCardPackageData.allPlayerHaveCardList) {
        NewCardData& owned = account.newCardDataArray.emplace_back();
        owned.newCardPackageConfig = card;
        owned.level = user.newCardPackageData.GetCardLevel(card);
    }
    account.NewCardPageDataArray = user.newCardPackageData.newCardPageDataList;
    account.relicData = MyRelicsData::Complete(user.relicsDataDic);
    for (auto [condition, num] : user.relicConditionDic) {
        account.relicCondition.conditionID.push_back(condition);
        account.relicCondition.num.push_back(num);
    }
    account.petdata.assign(user.petDataArray.begin(), user.petDataArray.end());
    account.weaponSerialize = user.weaponSerialize;
    for (const std::string& potion : user.forgingBottleList) account.potionSerialize.push_back(potion);
    if (user.curWearAchievementRow) {
        S2C_AchievementData& worn = account.achievementData.emplace_back();
        worn.achievementId = user.curWearAchievementRow->ID;
        worn.isWear = true;
    }
    account.playerTitle = user.playerTitle;
    account.headInfo.playerTitleArray = user.playerTitleArray;
    account.astrolabeLevel = user.astrolabeLevel;
    account.idbNumberOfPeriods = user.idbNumOfPeriods;
    account.seasonAdventureData = user.seasonAdventureData;
    return account;
}

}  // namespace

RoomProperties TutorialMenuMgr::OwnLoadout() {
    const UserDataManager& user = *UserDataManager::Instance();
    return LoadoutOf(AsTold(user), user.userChooseHero, RoomCustomDataManager::Instance()->gameType,
                     OwnNumber());
}

// The others have heard the old loadout, and the service lets nobody begin a run with a wrong one.
void TutorialMenuMgr::TellChangesWhileGathering() {
    const bool isGathering = QuillonNetwork::inRoom() && SceneName::IsRoomScene();
    if (!isGathering || RoomCustomDataManager::Instance()->IsDeveloperRoom()) return;
    const Hashtable& told = QuillonNetwork::room()->CustomProperties;
    const Hashtable own = OwnLoadout().table;
    const bool isTold = std::ranges::all_of(own, [&](auto& one) { return told[one.first] == one.second; });
    if (!isTold) SyncMyDataToRoom();
}

void TutorialMenuMgr::SyncMyTasks() {
    const UserDataManager& user = *UserDataManager::Instance();
    RoomCustomDataManager::Instance()->SetPlayerTasks(AllTasks(user), user.achievementDataArray);
}

void TutorialMenuMgr::SyncMyDataToRoom() {
    const UserDataManager& user = *UserDataManager::Instance();
    RoomCustomDataManager& run = *RoomCustomDataManager::Instance();
    run.SetPlayerName(user.astrolabeLevel);
    SyncMyTasks();
    run.SetEditorCustomSetting(EditorCustomSetting::NewCardPackge, {1});

    RoomCustomDataManager::Appearance looks;
    looks.outEffect = user.CurOutEffect;
    looks.trailEffect = user.CurTrailEffect;
    looks.headFrame = user.playerHeadFrame;
    looks.shipEffect.assign(user.CurShipEffect.begin(), user.CurShipEffect.end());
    run.SetPlayerAppearance(looks);
    OwnLoadout().Publish();
    QuillonNetwork::player().SetNickName(QuillonNetwork::playerName());
}

}  // namespace vobrk
