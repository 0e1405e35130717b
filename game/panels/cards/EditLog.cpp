#include "game/panels/cards/EditLog.h"

#include "engine/base/Clock.h"
#include "game/account/TimeTexts.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/SDKEventManager.h"
#include "game/app/PlayerPrefsManager.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"

namespace vobrk {

void ReportDeckEdit() {
    constexpr int mostReports = 5, days = 7;
    const UserDataManager& user = *UserDataManager::Instance();
    const std::string uid = QuillonNetwork::player().UserId;
    const int count =
        PlayerPrefsManager::GetPlayerPrefs<int>(PlayerPrefsKey::EditorCardPackageLog, 0, uid) + 1;
    PlayerPrefsManager::SavePlayerPrefs<int>(PlayerPrefsKey::EditorCardPackageLog, count, uid);
    if (count > mostReports || !UIUtils::NewCheckDayTime(user.createAccountTime, days)) return;
    const std::string hero = user.userChooseHero;
    const auto place = UserDataManager::characterNameIndexDic.find(hero);
    if (place == UserDataManager::characterNameIndexDic.end()) return;
    const MyRoleData& role = user.roleDataArray.at(static_cast<size_t>(place->second));
    const std::tm now = Utils::GetCurrentTime(Clock::UnixMilliseconds() / 1000);
    SDKEventManager::InitSDKEventData(
        Text("D00{0}", count),
        {{"EndTime", Text("{0}/{1}/{2} {3}:{4:02}:{5:02}", now.tm_year + 1900, now.tm_mon + 1, now.tm_mday,
                          now.tm_hour, now.tm_min, now.tm_sec)},
         {"HunterLevel", std::to_string(user.hunterLevel)},
         {"SummonCardCount", std::to_string(user.totalRandomCardNum)},
         {"SummonStoneNum", std::to_string(user.newYearMoney)},
         {"RoleLevel", std::to_string(role.roleLevel)},
         {"RoleName", hero},
         {"TalentLevel", std::to_string(role.talentLevel)}});
}

}  // namespace vobrk
