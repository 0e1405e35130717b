#include "game/hud/town/FriendButtons.h"

#include "engine/ui/Animate.h"
#include "game/account/UserDataManager.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/hud/chat/UIChat.h"
#include "game/hud/town/UIGameRoom.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/Toast.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

const PanelClass<FriendButtons> registered;

constexpr auto JoinRoom = "JoinRoomNotification";

// Friends come after the first lessons.
bool IsTooEarly(const std::string& why) {
    if (UserDataManager::Instance()->hunterLevel >= 1) return false;
    Toast(why);
    return true;
}

}  // namespace

void FriendButtons::Awake() {
    BaseUIPanel::Awake();
    friendBtn->SetClick([this] { OnFriendBtnClick(); });
    joinBtn->SetClick([this] { OnJoinBtnClick(); });
}

void FriendButtons::OnShow() {
    BaseUIPanel::OnShow();
    const bool isBeginner = UserDataManager::Instance()->hunterLevel <= 1;
    if (!SceneName::IsRoomScene() || !(isBeginner || UIGameRoom::IsForNobodyElse())) return;
    for (Button* button : {friendBtn.Get(), joinBtn.Get()}) Utils::SetUIGreyBtn(*button);
}

void FriendButtons::OnFriendBtnClick() {
    if (IsTooEarly("FriendToast")) return;
    const bool isOpen = !friendListObj.Object()->IsActive();
    // It lies where the chat of a room opens.
    if (UIChat* chat = UIPanelManager::GetPanel<UIChat>()) chat->HideOrShowBtn(!isOpen);
    if (!isOpen) return friendListObj->Hide();
    friendListObj->Show();
    friendListObj.Get()->alpha = 0;
    Animate::Fade(*friendListObj.Object(), 1, 0.2f);
}

void FriendButtons::OnJoinBtnClick() {
    if (IsTooEarly("JoinToast")) return;
    if (RoomCustomDataManager::Instance()->roomName.empty()) QuillonNetwork::RoomID.clear();
    UIPanelManager::ShowPanel(JoinRoom, QuillonNetwork::RoomID);
}

}  // namespace vobrk
