#include "game/panels/season/SeasonPrivilegeCardRewardNotification.h"

#include "game/core/TextUtils.h"
#include "game/panels/season/SeasonSystemUtils.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {
const PanelClass<SeasonPrivilegeCardRewardNotification> registered;
}

void SeasonPrivilegeCardRewardNotification::Awake() {
    BaseUIPanel::Awake();
    rewardBtn->SetClick([this] { OnRewardBtnClick(); });
    OnReply<S2C_SeasonPrivilegeReward>([this](auto&) { CreateSignItem(); });
}

void SeasonPrivilegeCardRewardNotification::OnShow() {
    BaseUIPanel::OnShow();
    CreateSignItem();
}

void SeasonPrivilegeCardRewardNotification::CreateSignItem() {
    const S2C_SeasonPrivilegeReward& taken = SeasonSystemUtils::Season().seasonPrivilegeReward;
    const auto days = SeasonBattlePassCheckInConfig::Instance->rowList();
    const bool isLeft = taken.finishGetDay < std::ssize(days), canTake = isLeft && !taken.isFinishGetDay;
    signItem.Fill(days, [&](DayCell& cell, const SeasonBattlePassCheckInConfigRow& row, int) {
        const RewardState state =
            cell.Show(row.ID, {{row.Type, row.Config, row.Num}}, taken.finishGetDay, canTake);
        cell.Root()->GetComponent<Widget>()->SetSprite(row.IsBigReward == 1 ? "Panels/card_3"
                                                                            : "Panels/card_0");
        cell.Elements::SetClick([] {});
        if (state == RewardState::Ready) cell.SetClick([this] { OnRewardBtnClick(); });
    });
    rewardBtn->SetActive(canTake);
    tipText->SetActive(!canTake);
    tipText->text = Utils::GetTranslationSafely(isLeft ? "今日已签到领取，次日6:00刷新" : "特权奖励已领完");
}

void SeasonPrivilegeCardRewardNotification::OnRewardBtnClick() {
    claim.Ask<S2C_SeasonPrivilegeReward>(C2S_SeasonPrivilegeReward());
}

}  // namespace vobrk
