#include "game/panels/returning/PlayerReturnBattlePassPanel.h"

#include "engine/base/Kinds.h"
#include "game/core/TextUtils.h"
#include "game/panels/returning/ReturnPass.h"
#include "game/protocol/messages/PlayerReturnMessages.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<PlayerReturnBattlePassPanel> registered;

void OnUnLockBtnClick() { UIPanelManager::ShowPanel("PlayerReturnBuyInformationPanel"); }

void SayWhyNot(const TrackLevel& level, bool isPaid) {
    if (isPaid && !ReturnPass::IsBought()) return OnUnLockBtnClick();
    const bool isTaken = (isPaid ? level.paidState : level.freeState) == RewardState::Taken;
    Toast(isTaken ? "PlayerReturnBattlePassAlreadyGet" : "PlayerReturnBattlePassLock");
}

}  // namespace

void PlayerReturnBattlePassPanel::Awake() {
    BaseSubPanel::Awake();
    unLockBtn->SetClick(&OnUnLockBtnClick);
    // One press claims all rewards that have been reached.
    track->onClaimAll = [this] {
        claim.Ask<S2C_PlayerReturnBattlePassGain>(C2S_PlayerReturnBattlePassGain());
    };
    track->onClaim = [this](int, bool) { track->onClaimAll(); };
    track->onRefused = &SayWhyNot;
    OnReply<S2C_PlayerReturnBattlePass>([this](auto&) { ShowPass(); });
    OnReply<S2C_PlayerReturnBattlePassGain>([this](auto&) { ShowPass(); });
}

void PlayerReturnBattlePassPanel::OnShow() {
    BaseSubPanel::OnShow();
    ShowPass();
    Send(C2S_PlayerReturnBattlePass());
}

void PlayerReturnBattlePassPanel::ShowPass() {
    track->Show(ReturnPass::Progress(), ReturnPass::Levels());
    if (ReturnPass::IsFull()) track->expText->text = Utils::GetTranslationSafely("已满级");
    unLockBtn->SetActive(!ReturnPass::IsBought());
}

}  // namespace vobrk
