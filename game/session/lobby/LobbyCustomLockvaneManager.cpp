#include "game/session/lobby/LobbyCustomLockvaneManager.h"

#include "game/account/Entry.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/battle/BattleState.h"
#include "game/battle/rules/LevelManager.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/lockstep/MySimulationServerCommunicator.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/NetSystemManager.h"
#include "game/protocol/messages/RunMessages.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<LobbyCustomLockvaneManager> registered;
}

void LobbyCustomLockvaneManager::Awake() {
    QuillonNetwork::RefreshActors();
    CustomLockvaneManager::Awake();
    Owner()->AddComponent<MySimulationServerCommunicator>();
    running = this;
    UserDataManager& user = *UserDataManager::Instance();
    user.isLobbyScene = true;
    LevelManager::SetIsNeedCalculate(false);
    battleState->isOnlyUI = Utils::lobbyTypeShow();
    battleState->isPreview = user.isPreview;
    MyLockvaneManager::play->customReadyBeforeLockvane = [] { return UserDataManager::isCanLockvaneBegin; };
    MyLockvaneManager::play->onServerGameStarted.Add(Listener<>([] { TutorialMenuMgr::Instance()->Init(); }));
    StartRoutine(TellPlace());
}

void LobbyCustomLockvaneManager::OnDestroy() {
    CustomLockvaneManager::OnDestroy();
    if (running == this) running = nullptr;
}

// The server then sends the account anew, when it has changed.
Routine LobbyCustomLockvaneManager::TellPlace() {
    co_await [] { return QuillonNetwork::CustomIsConnected(); };
    C2S_PlaySceneState state;
    state.uid = QuillonNetwork::player().UserId;
    NetSystemManager::SendMessage(state);
}

}  // namespace vobrk
