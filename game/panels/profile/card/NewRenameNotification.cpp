#include "game/panels/profile/card/NewRenameNotification.h"

#include "game/account/FaultOfName.h"
#include "game/account/money/Money.h"
#include "game/account/money/Prices.h"
#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

using Utils::GetTranslationSafely;

static const PanelClass<NewRenameNotification> registered;

static void OpenGiftPackNotification() {
    constexpr int packOfCards = 1000023;
    UIPanelManager::ShowPanel("NewGiftPackNotification", 1, 1, int{packOfCards});
}

void NewRenameNotification::Awake() {
    BaseUIPanel::Awake();
    materialType = BaseSettingConfig::Instance->Get("RenameCardType")->Value1;
    UIUtils::SetMoneySpriteNew(*iconImg, materialType);
    renameBtn->SetClick([this] { OnRenameBtnClick(); });
    OnReply<S2C_RefreshPlayerData>([this](const S2C_RefreshPlayerData&) { UpdateRenameBtn(); });
    OnReply<S2C_ChangeName>([this](const S2C_ChangeName& reply) {
        if (reply.rtCode != ApiMessage::Success)
            return UIPanelManager::ShowToast(Utils::GetApiMessageTranslation(reply.rtCode));
        End();
    });
    // If the answer was lost with the connection, the next login shows the result.
    OnReply<S2C_Login>([this](const S2C_Login& account) {
        UpdateRenameBtn();
        if (!wanted.empty() && account.nickname == wanted) End();
    });
}

void NewRenameNotification::End() {
    UpdateRenameBtn();
    Toast("RenameSuccess");
    Hide();
}

void NewRenameNotification::OnShow() {
    BaseUIPanel::OnShow();
    renameInput->SetText("");
    wanted.clear();
    UpdateRenameBtn();
}

void NewRenameNotification::UpdateRenameBtn() {
    num = Utils::GetMoneyNum(materialType);
    numTxt->text = GetTranslationSafely("Own") + std::to_string(num);
    renameBtn->text = GetTranslationSafely(num < 1 ? "BuyRenameCard" : "RenameConfirm");
}

void NewRenameNotification::OnRenameBtnClick() {
    const std::string name = renameInput->text;
    if (name.empty() && num < 1) return OpenGiftPackNotification();
    const std::string fault = name.empty() ? GetTranslationSafely("昵称非法") : FaultOfName(name);
    if (!fault.empty()) return UIPanelManager::ShowToast(fault);
    if (num < 1) return OpenGiftPackNotification();
    auto rename = [self = LifeRef(this), name] {
        if (!self) return;
        C2S_ChangeName request;
        request.nickname = self->wanted = name;
        self->change.Ask<S2C_ChangeName>(request);
    };
    UIUtils::ShowToastToBuy(materialType, 1, rename, GetTranslationSafely("更改名字"));
}

}  // namespace vobrk
