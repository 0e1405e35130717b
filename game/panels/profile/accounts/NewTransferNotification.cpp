#include "game/account/connection/TutorialMenuMgr.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/Awaited.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/TransferMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"
#include "game/ui/dialogs/Confirm.h"

namespace vobrk {

// Moves the player from the test server to the regular one. The account on the test server is lost by that.
class NewTransferNotification : public BaseUIPanel {
public:
    EL(Button, closeBtn);
    Numbered<Label> transferTxt{*this, "transferTxt", 4};
    EL(Button, transferBtn);

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        for (int i = 0; i < 4; i++)
            transferTxt[i].text = UIUtils::FastGetBaseTxLocalizeConfigLocalize("TransferDetail", i);
        transferBtn->SetClick([this] { OnTransferBtnClick(); });
        OnReply<S2C_Transfer>([](const S2C_Transfer& reply) {
            if (reply.rtCode != ApiMessage::Success) return;
            UIPanelManager::HidePanel("NewSettingNotification");
            TutorialMenuMgr::Disconnect();
        });
    }

private:
    void OnTransferBtnClick() {
        Confirm("此操作不可恢复，将删除您在测试服的账号，请确定", [panel = Ref(this)] {
            if (panel) panel->transfer.Ask<S2C_Transfer>(C2S_Transfer());
        });
    }

    Awaited transfer;
};

static const PanelClass<NewTransferNotification> registered;

}  // namespace vobrk
