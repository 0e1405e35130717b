#include "game/account/runs/StrengthDataManager.h"

#include "game/config/tables/Settings.h"
#include "game/core/SceneName.h"

namespace vobrk {

int StrengthDataManager::MaxStrength() const {
    return BaseSettingConfig::Instance->Get(hasMonthCard ? "VitalityMaxMonthCard" : "VitalityMax")->Value1;
}

int StrengthDataManager::IntervalTime() const {
    return BaseSettingConfig::Instance->Get("RefreshVitality")->Value1;
}

void StrengthDataManager::SetInfo(const VitalityData& data) {
    curStrength = data.curVitality;
    nextRefreshTime = data.nextrefreshTimedata;
    tempintervalTime = IntervalTime();
}

void StrengthDataManager::RefreshMaxValue(int monthCardDays) { hasMonthCard |= monthCardDays > 0; }

void StrengthDataManager::Update(double deltaTime) {
    bool isShown = SceneName::IsLobby() || SceneName::IsMain() || SceneName::IsRoomScene();
    if (!isShown || tempintervalTime == 0 || curStrength >= MaxStrength()) return;
    planTime += deltaTime;
    if (planTime < 1) return;
    planTime = 0;
    if (nextRefreshTime > 0) {
        if (--nextRefreshTime == 0) curStrength++;
    } else if (--tempintervalTime <= 0) {
        curStrength++;
        tempintervalTime = IntervalTime();
    }
}

}  // namespace vobrk
