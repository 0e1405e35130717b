#include "game/account/Progress.h"

#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/account/money/Money.h"
#include "game/config/ConfigHelper.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/PlayerLevels.h"

namespace vobrk {

namespace {

bool HasReached(const NewHunterItemConfigRow& row) {
    const auto& levels = UserDataManager::Instance()->processDataDic;
    for (size_t i = 0; i < std::min(row.TotalGameType.size(), row.Level.size()); i++) {
        const auto level = levels.find(row.TotalGameType[i]);
        if ((level == levels.end() ? 0 : level->second) >= row.Level[i]) return true;
    }
    return false;
}

// `role` is a place among the heroes, -1 for any of them.
bool HasHero(int role, int MyRoleData::*value, int least) {
    const auto& heroes = UserDataManager::Instance()->roleDataArray;
    if (role == -1) return std::ranges::any_of(heroes, [=](auto& hero) { return hero.*value >= least; });
    return role >= 0 && role < std::ssize(heroes) && heroes[static_cast<size_t>(role)].*value >= least;
}

int ExtraSkins() {
    int skins = 0;
    for (const MyRoleData& hero : UserDataManager::Instance()->roleDataArray)
        skins += std::max(0, static_cast<int>(hero.skinArray.size()) - 1);
    return skins;
}

}  // namespace

bool UIUtils::IsNewHunterItemFinish(const NewHunterItemConfigRow& row) {
    const UserDataManager& user = *UserDataManager::Instance();
    switch (row.CheckType) {
        case 0:
            return HasReached(row);
        case 1:
            return HasHero(row.RoleType, &MyRoleData::roleLevel, row.StarLevel);
        case 2:
            return HasHero(row.RoleType2, &MyRoleData::talentLevel, row.TalentLevel);
        case 3:
            return user.totalDailyTaskFinishNum >= row.TotalEveryDayMissionFinishNum;
        case 4:
            return user.totalRandomCardNum >= row.TotalGetCardNum;
        case 5:
            return user.astrolabeLevel >= row.AstrolabeLevel;
        case 6:
            return std::ranges::count_if(user.roleDataArray,
                                         [](auto& hero) { return hero.roleLevel >= 0; }) >= row.OwnRoleNum;
        case 7:
            return user.isEditorCardPackage;
        case 8:
            return ExtraSkins() >= row.AtLeastSkinNum;
        default:
            Log::Error("IsNewHunterItemFinish {0} 没有CheckType类型：{1}", row.ID, row.CheckType);
            return false;
    }
}

bool UIUtils::IsCanLevelUpHunterLevel() {
    const auto* next = NewHunterConfig::Instance->TryGet(UserDataManager::Instance()->hunterLevel + 1);
    return next && std::ranges::all_of(next->NewHunterItemConfig, [](const std::string& item) {
               return IsNewHunterItemFinish(*NewHunterItemConfig::Instance->Get(item));
           });
}

bool UIUtils::CardIsCanLevelUp() {
    const PlayerNewCardPackageData& cards = UserDataManager::Instance()->newCardPackageData;
    return std::ranges::any_of(cards.allPlayerHaveCardList,
                               [&](const std::string& id) { return cards.CanLevelUp(id); });
}

int UIUtils::GetCardPackageLevel(const std::string& cardPackageId) {
    const auto& packages = UserDataManager::Instance()->packageDataList;
    const auto package = std::ranges::find(packages, cardPackageId, &CardPackageData::cardPackage);
    return package == packages.end() ? -1 : package->level;
}

bool UIUtils::CanCardBoxLevelUp() {
    return std::ranges::any_of(ConfigHelper::CardPackageLevelDataList(), [](auto& package) {
        const auto* next = package.second.GetRow(GetCardPackageLevel(package.first) + 1);
        return next && Utils::IsMoneyEnough(next->MoneyType, next->MoneyNum);
    });
}

}  // namespace vobrk
