// Marks of the season.
#include "game/account/money/Money.h"
#include "game/account/reddots/Waiting.h"
#include "game/config/tables/SeasonPass.h"
#include "game/config/tables/Seasons.h"
#include "game/protocol/messages/SeasonMessages.h"
#include "game/protocol/messages/ShopMessages.h"

namespace vobrk {

namespace {

using namespace Waiting;

const S2C_SeasonAdventureInfo& Season() { return User().seasonAdventureData; }

bool HasReward(const S2C_SeasonBattlePass& stage) {
    const int reached = std::min(stage.battlePassLevel, static_cast<int>(stage.battlePassItem.size()));
    return HasUntaken(stage.battlePassItem, 0, reached) ||
           (stage.battlePassBuyType != 0 && HasUntaken(stage.battlePassSpecialItem, 0, reached)) ||
           stage.getNormalOverflowCount > 0 || stage.getSpecialOverflowCount > 0;
}

// Looks at the stages up to the current one.
bool HasPassReward() {
    const auto& stages = Season().battlePassData;
    const auto* season = SeasonConfig::Instance->TryGet(Season().seasonId);
    if (stages.empty() || !season) return false;
    const auto& ids = season->BattlePassID;
    const auto current = std::ranges::find(ids, stages[0].curStageBattlePassId);
    const auto last = current == ids.end() ? 0 : current - ids.begin();
    return std::any_of(stages.begin(), stages.begin() + std::min(last + 1, std::ssize(stages)), &HasReward);
}

bool HasDailyTask() { return HasFinished(Season().taskData.dailyTaskData); }
bool HasWeeklyTask() { return HasFinished(Season().taskData.weeklyTaskData); }
bool HasChallengeTask() { return HasFinished(Season().taskData.challengeTaskData); }

bool HasPrivilege() {
    const S2C_SeasonPrivilegeReward& reward = Season().seasonPrivilegeReward;
    return Season().isHavePrivilegeCard && !reward.isFinishGetDay &&
           reward.finishGetDay < SeasonBattlePassCheckInConfig::Instance->NumRows();
}

constexpr int treasureBox = -1;

bool IsFree(const ShopData& good) {
    if (good.id == treasureBox || good.canBuyCount < 1) return false;
    const auto* row = SeasonBattlePassShopConfig::Instance->TryGet(good.id);
    return row && row->CostNum < 1 && (row->IsVIP != 1 || Season().isHavePrivilegeCard);
}

bool CanOpenTreasureBox() {
    const auto& goods = Season().shopList.shopDataArray;
    const auto box = std::ranges::find(goods, treasureBox, &ShopData::id);
    const auto* row = SeasonBattlePassShopConfig::Instance->TryGet(treasureBox);
    return row && box != goods.end() && box->canBuyCount >= 1 && Utils::GetMoneyNum(row->CostType) > 0;
}

const RedDotCondition registered[] = {
    {"SeasonAdventure_Enter", [] { return false; }},
    {"SeasonAdventure_Talent", [] { return false; }},
    {"SeasonAdventure_WarToken", &HasPassReward},
    {"SeasonAdventure_Task", [] { return HasDailyTask() || HasWeeklyTask() || HasChallengeTask(); }},
    {"SeasonAdventure_DailyTask", &HasDailyTask},
    {"SeasonAdventure_WeeklyTask", &HasWeeklyTask},
    {"SeasonAdventure_ChallengeTask", &HasChallengeTask},
    {"SeasonAdventure_Privilege", &HasPrivilege},
    {"SeasonAdventure_Team", [] { return false; }},
    {"SeasonAdventure_Team_Message",
     [] { return Season().hasMessage && Season().teamInfo.playerNameArray.size() < 4; }},
    {"SeasonAdventure_Shop", [] { return std::ranges::any_of(Season().shopList.shopDataArray, &IsFree); }},
    {"SeasonAdventure_OpenTreasureBox", &CanOpenTreasureBox},
};

}  // namespace

}  // namespace vobrk
