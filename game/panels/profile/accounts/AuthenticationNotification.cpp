#include "engine/ui/InputField.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/dialogs/UINotificationUtil.h"
#include "game/ui/dialogs/WarningNotification.h"

namespace vobrk {

// Asks for the player's name and identity card number. A player who cancels stays a guest.
class AuthenticationNotification : public BaseUIPanel {
public:
    EL(InputField, nameInputField);
    EL(InputField, idInputField);
    EL(Button, confirmBtn);
    EL(Button, cancelBtn);

    void ShowWithParams(std::function<void()> confirmed, std::function<void()> cancelled) {
        confirmAction = std::move(confirmed);
        cancelAction = std::move(cancelled);
        Show();
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        confirmBtn->SetClick([this] { Ask(); });
        cancelBtn->SetClick([this] { Remind(); });
        OnReply<S2C_VarifyIdCard>([this](const S2C_VarifyIdCard& reply) { Take(reply); });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        nameInputField->SetText("");
        idInputField->SetText("");
    }

private:
    void Ask() const {
        if (nameInputField->text.empty() || idInputField->text.empty()) return;
        C2S_VarifyIdCard request;
        request.uid = QuillonNetwork::player().UserId;
        request.id = idInputField->text;
        request.name = nameInputField->text;
        NetSystemManager::SendMessage(request, true);
    }

    void Take(const S2C_VarifyIdCard& reply) {
        if (reply.rtCode == ApiMessage::Success) {
            UserDataManager& user = *UserDataManager::Instance();
            user.realType = reply.realType;
            user.SetRealTime(reply.realTime);
            return Leave(confirmAction);
        }
        const std::string title = Utils::GetTranslationSafely("提示"),
                          text = Utils::GetApiMessageTranslation(reply.rtCode);
        if (reply.rtCode != ApiMessage::ClosedForMinors)
            return UINotificationUtil::ShowWarningNotification(title, text);
        Hide();
        UINotificationUtil::ShowWarningNotification(title, text, true, true, [] {
            WarningNotification::Instance()->GetNotification()->cannotHide = false;
            TutorialMenuMgr::Disconnect();
        });
    }

    void Remind() {
        UINotificationUtil::ShowBaseConfirmNotification(
            Utils::GetTranslationSafely("提示"), Utils::GetTranslationSafely("游客模式提醒"), [] {},
            [panel = Ref(this)] {
                if (panel) panel->Leave(panel->cancelAction);
            },
            Utils::GetTranslationSafely("前往认证"));
    }

    // Hides first, since the action may show the panel again.
    void Leave(std::function<void()> action) {
        Hide();
        if (action) action();
    }

    std::function<void()> confirmAction, cancelAction;
};

static const auto registered =
    PanelClass<AuthenticationNotification>().Sample(std::function<void()>(), std::function<void()>());

}  // namespace vobrk
