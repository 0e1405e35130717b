#include "game/account/connection/TutorialMenuMgr.h"

#include "engine/world/SceneLoader.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/ISDK.h"
#include "game/account/connection/LogManager.h"
#include "game/account/connection/ReconnectManager.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/protocol/NetSystemManager.h"
#include "game/ui/UINotificationUtil.h"

namespace vobrk {

namespace {

std::string LastRoom() {
    return PlayerPrefsManager::GetPlayerPrefs<std::string>(PlayerPrefsKey::LastJoinRoomName);
}

// The deep-dark mode offers the way back into its runs itself.
bool IsOfDeepDark(const std::string& lastRoom) {
    auto ofAccount = [](PlayerPrefsKey key) {
        return PlayerPrefsManager::GetPlayerPrefs<std::string>(key, "", QuillonNetwork::player().UserId);
    };
    std::string room = ofAccount(PlayerPrefsKey::LastSpecialJoinRoomName);
    std::string serverRoom = ofAccount(PlayerPrefsKey::LastSpecialJoinServerRoomName);
    if (lastRoom.empty()) return !serverRoom.empty() && room.find("DeepDark_") != room.npos;
    return lastRoom == serverRoom;
}

void CheckReconnectRoom() {
    if (LastRoom().empty()) return;
    C2S_CheckUser question;
    question.uid = QuillonNetwork::player().UserId;
    question.gameId = LastRoom();
    NetSystemManager::SendMessage(question);
}

}  // namespace

void TutorialMenuMgr::Disconnect() {
    if (SDKController::SDKManager)
        SDKController::SDKManager->SetData(UserDataManager::Instance()->RoleRecord(SetDataParam::EXIT));
    ReconnectManager::Instance()->SetNeedReconnect(false);
    QuillonNetwork::Disconnect();
    ReconnectManager::CloseNotification();
    if (!SceneName::IsLogin()) SceneLoader::Load(std::string(SceneName::Scene_Login));
}

void TutorialMenuMgr::Awake() {
    QlnBehaviour::Awake();
    NetSystemManager::AddListener<S2C_CheckUser>(On(this, &TutorialMenuMgr::OnCheckReconnectRoomBack));
}

void TutorialMenuMgr::Init() {
    if (QuillonNetwork::insideLobby() && !IsOfDeepDark(LastRoom())) CheckReconnectRoom();
}

void TutorialMenuMgr::OnJoinedLobby() { CheckReconnectRoom(); }

void TutorialMenuMgr::OnCheckReconnectRoomBack(const S2C_CheckUser& reply) {
    EventDispatcher::Instance().Dispatcher(EventName::TutorialMenuEvent::OnReconnectRoomMsgBack, reply.isIn);
    if (!reply.isIn) {
        PlayerPrefsManager::SavePlayerPrefs<std::string>(PlayerPrefsKey::LastJoinRoomName, "");
    } else if (SceneName::IsLobby()) {
        UINotificationUtil::ShowBaseConfirmNotification(Utils::GetTranslationSafely("提示"),
                                                        Utils::GetTranslationSafely("重连房间"),
                                                        [] { TutorialMenuMgr::Instance()->ReconnectRoom(); });
    }
}

void TutorialMenuMgr::ReconnectRoom() {
    LogManager::LogEventToServer(40017, {LastRoom(), "Online"});
    QuillonNetwork::ReJoinRoom(LastRoom());
}

}  // namespace vobrk
