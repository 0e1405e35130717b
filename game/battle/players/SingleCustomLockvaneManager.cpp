#include "game/battle/players/SingleCustomLockvaneManager.h"

#include "game/battle/Notices.h"
#include "game/core/ReplayRecord.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/lockstep/MySimulationServerCommunicator.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<SingleCustomLockvaneManager> registered;
}

bool SingleCustomLockvaneManager::AutoAddComponent() {
    Owner()->AddComponent<MySimulationServerCommunicator>();
    ReplayRecord::replayMode = ReplayMode::SINGLE_PLAYER;
    RoomCustomDataManager* run = RoomCustomDataManager::Instance();
    if (QuillonNetwork::networkingPeer && QuillonNetwork::inRoom()) run->LeaveRoom();
    run->ResortPlayerDic();
    return false;
}

void SingleCustomLockvaneManager::OnApplicationPause(bool isPause) {
    if (!isPause) return;
    MyLockvaneManager::IsStopInSinglePlayerMode(true);
    Notices::OpenPanel("NewSettingNotification");
}

}  // namespace vobrk
