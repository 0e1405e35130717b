#include "game/panels/friends/JoinRoomNotification.h"

#include <algorithm>

#include "game/account/Send.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/messages/RoomMessages.h"
#include "game/ui/Toast.h"

namespace vobrk {

using Utils::GetTranslationSafely;

namespace {

const auto registered = PanelClass<JoinRoomNotification>().Sample("20261224");

bool IsCode(const std::string& text) {
    constexpr size_t digits = 8;
    return text.size() == digits && std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
}

}  // namespace

void JoinRoomNotification::Awake() {
    BaseUIPanel::Awake();
    copyBtn->SetClick([this] { OnCopyClick(); });
    searchroomBtn->SetClick([this] { OnsearchroomClick(); });
}

void JoinRoomNotification::ShowWithParams(std::string roomid) {
    RoomID = std::move(roomid);
    Show();
}

void JoinRoomNotification::OnShow() {
    BaseUIPanel::OnShow();
    upObj->SetActive(!RoomID.empty());
    roomcode->text = RoomID;
    inputText->SetText("");
    After(0.5, [this] { CheckMultiplayerOnlineCode(); });
}

// Players usually copy the code from another app.
void JoinRoomNotification::CheckMultiplayerOnlineCode() {
    const std::string copied = InputField::copied ? InputField::copied() : "";
    if (IsCode(copied) && inputText->text.empty()) inputText->SetText(copied);
}

void JoinRoomNotification::OnsearchroomClick() {
    const std::string code = inputText->text;
    if (code.empty()) return Toast("房间不存在");
    if (code == RoomID) return Toast("你已经在该房间内");
    C2S_JoinRoom request;
    request.roomCode = code;
    Send(request);
    if (*onTyped) (*onTyped)(code);
}

void JoinRoomNotification::OnCopyClick() {
    if (InputField::copy) InputField::copy(RoomID);
    Toast("复制成功");
}

}  // namespace vobrk
