#include "game/panels/returning/PlayerReturnCheckInPanel.h"

#include "engine/base/Kinds.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/PlayerReturn.h"
#include "game/core/TextUtils.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<PlayerReturnCheckInPanel> registered;
}

void PlayerReturnCheckInPanel::Awake() {
    BaseSubPanel::Awake();
    getRewardBtn->SetClick([this] { OnRewardBtnClick(); });
    OnReply<S2C_PlayerReturnDailySign>([this](const S2C_PlayerReturnDailySign&) { UpdateItem(); });
}

void PlayerReturnCheckInPanel::OnShow() {
    BaseSubPanel::OnShow();
    UpdateItem();
    Send(C2S_PlayerReturnDailySign());
}

void PlayerReturnCheckInPanel::UpdateItem() {
    const UserDataManager& user = *UserDataManager::Instance();
    const int taken = user.playerReturnFinishDailySign;
    const bool isOpen = user.playerReturnData.isPlayerReturn && !user.isPlayerReturnFinishDailySign;
    auto show = [&](DayCell& cell, const PlayerReturnCheckInConfigRow& row) {
        const RewardState state = cell.Show(row.ID, RewardsOf(row.Type, row.Config, row.Num), taken, isOpen);
        cell.Elements::SetClick([] {});  // the click of the gifts themselves still shows their tips
        if (state == RewardState::Ready) cell.SetClick([this] { OnRewardBtnClick(); });
    };
    const auto days = PlayerReturnCheckInConfig::Instance->rowList();
    if (days.empty()) return;
    rewardItem.Fill(days.first(days.size() - 1), [&](DayCell& cell, auto& row, int) { show(cell, row); });
    show(*lastItem, days.back());
    getRewardBtn->SetActive(isOpen);
    stateText->SetActive(!isOpen);
    stateText->text = Utils::GetTranslationSafely(taken > 0 ? "已签到" : "待签到");
}

void PlayerReturnCheckInPanel::OnRewardBtnClick() {
    C2S_PlayerReturnDailySign request;
    request.playerCheckIn = true;
    claim.Ask<S2C_PlayerReturnDailySign>(request);
}

}  // namespace vobrk
