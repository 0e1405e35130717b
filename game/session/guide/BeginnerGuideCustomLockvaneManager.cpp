#include "game/session/guide/BeginnerGuideCustomLockvaneManager.h"

#include "game/battle/rules/LevelManager.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/lockstep/MySimulationServerCommunicator.h"
#include "game/online/QuillonNetwork.h"
#include "game/session/guide/GuideTriggerManager.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<BeginnerGuideCustomLockvaneManager> registered;
}

void BeginnerGuideCustomLockvaneManager::Awake() {
    QuillonNetwork::RefreshActors();
    CustomLockvaneManager::Awake();
    Owner()->AddComponent<MySimulationServerCommunicator>();
    UIPanelManager::ShowPanel("GuideNotification", std::vector<int>{-1});
    LevelManager::SetIsNeedCalculate(false);
}

const CarriedData* BeginnerGuideCustomLockvaneManager::GetPlayerDataDic(int) const {
    const auto& carried = *GuideTriggerManager::PlayerDataDic;
    return carried ? &*carried : nullptr;
}

std::string BeginnerGuideCustomLockvaneManager::GetPlayerName(int) const {
    return QuillonNetwork::playerName();
}

void BeginnerGuideCustomLockvaneManager::OnApplicationPause(bool isPause) {
    CustomLockvaneManager::OnApplicationPause(isPause);
    const bool isHalted = MyLockvaneManager::play->IsSinglePlayerPause;  // by a panel, which is still there
    if (!isHalted) MyLockvaneManager::ForeceStop(isPause);
}

}  // namespace vobrk
