// Marks of the activity hub.
#include "game/account/reddots/Waiting.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/SignIns.h"
#include "game/config/tables/Tasks.h"
#include "game/protocol/messages/TaskMessages.h"

namespace vobrk {

namespace {

using namespace Waiting;

bool HasTaskBox() {
    const auto* board = TaskConfig::Instance->TryGet(1);
    if (!board) return false;
    const auto& boxes = User().taskboxstate;
    for (size_t i = 0; i < std::min(boxes.size(), board->ActiveValue.size()); i++) {
        if (boxes[i] == 1 && User().totalactive >= board->ActiveValue[i]) return true;
    }
    return false;
}

bool HasFireBookTask() {
    const auto& days = User().FireBookTaskRed;
    const int today = std::clamp(User().fireBookInfo.curDay, 0, static_cast<int>(days.size()));
    return User().fireBookInfo.remainTime >= 1 &&
           std::find(days.begin(), days.begin() + today, true) != days.begin() + today;
}

bool CanSignForAnniversary() {
    const auto* isOpen = BaseSettingConfig::Instance->TryGet("AnniversaryIsOpen");
    const auto& signs = User().anniversaryInfoData;
    return isOpen && isOpen->Value1 != 0 && !signs.isFinishAnniversarySign &&
           signs.finishAnniversarySignDay < std::ssize(AnniversarySignConfig::Instance->rowList());
}

const RedDotCondition registered[] = {
    {"DailyTask",
     [] {
         return IsUnlocked(UnlockItem::EveryDayMission) &&
                (HasFinished(User().dailyTaskDataArray) || HasTaskBox());
     }},
    {"DailyTaskComplete",
     [] {
         return IsUnlocked(UnlockItem::EveryDayMission) &&
                std::ranges::all_of(User().dailyTaskDataArray, &S2C_DailyTaskData::isFinish);
     }},
    {"AnniversarySign", &CanSignForAnniversary},
    {"SevenLoginDay",
     [] {
         return !User().isFinishDailySign &&
                User().finishDailySign < std::ssize(DailySignConfig::Instance->rowList());
     }},
    {"TwentyEightDaysSign", [] { return !User().twentyEightDaysSignInfo.isSigned; }},
    {"NewSevenDayBox",
     [] { return User().fireBookInfo.remainTime >= 1 && HasReady(User().fireBookInfo.boxStateArray); }},
    {"NewSevenDayTask", &HasFireBookTask},
    {"PerDayEnergyBox",
     [] {
         return IsUnlocked(UnlockItem::EnergyTreasureBox) && HasReady(User().abyssalBoxInfoData.dayState);
     }},
    {"PerWeekEnergyBox",
     [] {
         return IsUnlocked(UnlockItem::EnergyTreasureBox) && HasReady(User().abyssalBoxInfoData.weekendState);
     }},
    {"Invite", [] { return !User().isFinishInviteTask(); }},
    {"NewComerExchange", [] { return User().hunterLevel < 4; }},
};

}  // namespace

}  // namespace vobrk
