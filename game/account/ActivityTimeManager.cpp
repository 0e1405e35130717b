#include "game/account/ActivityTimeManager.h"

#include "engine/base/Clock.h"
#include "game/config/tables/Settings.h"
#include "game/core/SceneName.h"

namespace vobrk {

void ActivityTimeManager::SetCurLoginTime(int64_t time) {
    loginTime = curTime = time;  // at once, since listeners of the login already use it
    loginAt = Clock::Seconds();
}

void ActivityTimeManager::Update() {
    if (SceneName::IsLobby() || SceneName::IsMain()) curTime = Now();
}

int64_t ActivityTimeManager::Now() const {
    return loginTime == 0 ? 0 : loginTime + static_cast<int64_t>(Clock::Seconds() - loginAt);
}

int64_t ActivityTimeManager::ExchangeRemainingTime() const {
    return BaseSettingConfig::Instance->Get("ExchangeEndTime")->Value1 - curTime;
}

}  // namespace vobrk
