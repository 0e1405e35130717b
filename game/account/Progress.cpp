#include "game/account/Progress.h"

#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/account/money/Money.h"
#include "game/config/ConfigHelper.h"
#include "game/config/RankConditions.h"
#include "game/config/tables/Cards.h"

namespace vobrk {

namespace {

RankProgress OwnProgress() {
    const UserDataManager& user = *UserDataManager::Instance();
    RankProgress progress{.levels = user.processDataDic,
                          .bounties = user.totalDailyTaskFinishNum,
                          .draws = user.totalRandomCardNum,
                          .astrolabe = user.astrolabeLevel,
                          .hasEditedDeck = user.isEditorCardPackage};
    for (const MyRoleData& hero : user.roleDataArray)
        progress.heroes.push_back(
            {hero.roleLevel, hero.talentLevel, static_cast<int>(hero.skinArray.size())});
    return progress;
}

}  // namespace

bool UIUtils::IsNewHunterItemFinish(const NewHunterItemConfigRow& row) { return IsMet(row, OwnProgress()); }

bool UIUtils::IsCanLevelUpHunterLevel() {
    const auto* next = NewHunterConfig::Instance->TryGet(UserDataManager::Instance()->hunterLevel + 1);
    return next && IsReached(*next, OwnProgress());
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
