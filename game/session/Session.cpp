#include "game/session/Session.h"

#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/core/SceneName.h"
#include "game/level/flow/ProcessManager.h"
#include "game/panels/SettingSubPanel.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/session/end/RunEnding.h"
#include "game/session/end/RunReport.h"
#include "game/session/end/Settlement.h"
#include "game/session/run/SingleRecord.h"

namespace vobrk {

namespace {

std::string HomeScene() {
    return std::string(UserDataManager::Instance()->isLobbyScene ? SceneName::Scene_Lobby
                                                                 : SceneName::Scene_Main);
}

void ForgetLastRoom() {
    PlayerPrefsManager::SavePlayerPrefs<std::string>(PlayerPrefsKey::LastJoinRoomName, "");
}

}  // namespace

void Session::Init() {
    auto& run = *RoomCustomDataManager::hooks;
    run.homeScene = HomeScene;
    run.onLeaveRoom = ForgetLastRoom;

    auto& rooms = *TutorialMenuMgr::hooks;
    rooms.hasSavedRun = SingleRecord::HaveRecord;
    rooms.loadSavedRun = SingleRecord::LoadRoomDataAndSet;
    rooms.deleteSavedRun = SingleRecord::DeleteRecord;

    ProcessManager::hooks->onRunEnd = Settlement::SendCountToServer;
    UserDataManager::endRun = RunEnding::GiveUp;
    RunReport::Init();
    RunEnding::Init();
    auto& exits = SettingSubPanel::exits;
    exits.leaveGatheringRoom = [] { TutorialMenuMgr::Instance()->LeaveRoom(""); };
    exits.settleForcedExit = [] { Settlement::SendCountToServer(true); };
    exits.leaveRun = [] { RoomCustomDataManager::Instance()->LeaveRoom(); };
    exits.endSinglePlayerRun = [] { SingleRecord::EndGame(); };
    exits.endReplay = [] { RoomCustomDataManager::Instance()->SinglePlayerEndGame(); };
}

}  // namespace vobrk
