#include "game/panels/settings/AccountSubPanel.h"

#include "engine/ui/InputField.h"
#include "game/account/UserDataManager.h"
#include "game/config/AccountKinds.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Settings.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/messages/FriendMessages.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "game/ui/Opens.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/dialogs/UINotificationUtil.h"
#include "game/ui/goods/HeadIconUtil.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<AccountSubPanel> registered;

bool IsSet(const char* setting) {
    const auto* row = BaseSettingConfig::Instance->TryGet(setting);
    return row && row->Value1 > 0;
}

}  // namespace

void AccountSubPanel::Awake() {
    BaseSubPanel::Awake();
    copyNameBtn->SetClick([] {
        if (InputField::copy) InputField::copy(QuillonNetwork::playerName());  // without the frame's marks
        Toast("复制成功");
    });
    OnReply<S2C_ChangePlayerHead>([this](const S2C_ChangePlayerHead&) { UpdateView(); });
    OnReply<S2C_ChangePlayerHeadFrame>([this](const S2C_ChangePlayerHeadFrame&) { UpdateView(); });
    OnReply<S2C_ChangeName>([this](const S2C_ChangeName&) { UpdateView(); });
    OnReply<S2C_Assoc>([this](const S2C_Assoc&) { UpdateView(); });
}

void AccountSubPanel::OnShow() {
    BaseSubPanel::OnShow();
    UpdateView();
}

void AccountSubPanel::SetNickName(const std::string& name) {
    nickNameText->text = UserDataManager::SpecialAppearance_NickName("", name);
}

void AccountSubPanel::UpdateView() {
    const UserDataManager& user = *UserDataManager::Instance();
    const bool isInTown = SceneName::IsLobby();
    if (const auto* head = PlayerHeadConfig::Instance->TryGet(user.playerHead))
        headImage->SetSprite(head->SpritePath);
    SetNickName("");
    const auto& finished = user.passSpecialGameTypeTime;  // empty in a developer's room, without a login
    bigMapFinishNumText->text = std::to_string(finished.empty() ? 0 : finished[0]);
    towerFinishNumText->text = std::to_string(finished.empty() ? 0 : finished[1]);
    role.Fill(user.roleDataArray, [](RoleItem& item, const MyRoleData& data, int) {
        const bool isOwned = data.roleLevel >= 0;
        HeadIconUtil::SetHeadIcon(*item.headImage, data.role);
        item.roleLevelText->text = std::to_string(isOwned ? data.roleLevel : 0);
        item.talentLevelText->text = std::to_string(isOwned ? data.talentLevel : 0);
    });
    Opens(*changeHeadFrameBtn, "NewHeadIconInfoNotification", isInTown, 0);
    Opens(*renameBtn, "NewRenameNotification", isInTown);
    Opens(*bindBtn, "EmailRegisterNotification", isInTown && user.loginType == AccountKinds::Guest, true);
    Opens(*transerBlindingBtn, "NewTransferNotification", isInTown && IsSet("IsOpenTransfer"));
    // If the setting is 1, the town and runs also have a button for codes; if it is 2, only this page has
    // one.
    Opens(*exchangeBtn, "ExchangeNotification", IsSet("ExchangeButtonOpen"));
}

}  // namespace vobrk
