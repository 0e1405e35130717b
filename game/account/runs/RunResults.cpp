#include "game/account/runs/RunResults.h"

#include "game/config/GameType.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

constexpr const char* LastPanel = "TrophyNotification";

int Mode() { return RoomCustomDataManager::Instance()->gameType; }
bool HasLastPanel() { return Mode() != GameType::IDB; }

}  // namespace

std::string RunResults::FirstPanel() {
    if (SceneName::IsTrainingRoom()) return "";
    return Mode() == GameType::EchoDream ? "EchoDreamCountNotification" : "EarnNotification";
}

void RunResults::GoOn() { HasLastPanel() ? UIPanelManager::ShowPanel(LastPanel) : runResults->leave(); }

std::string RunResults::GoOnText() {
    return Utils::GetTranslationSafely(HasLastPanel() ? "结算战利品" : "返回主城");
}

}  // namespace vobrk
