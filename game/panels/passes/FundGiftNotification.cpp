#include "game/panels/passes/FundGiftNotification.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/Funds.h"
#include "game/config/tables/Settings.h"
#include "game/protocol/ApiMessage.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<FundGiftNotification> registered;

int Fund() { return BaseSettingConfig::Instance->Get("EchoDreamFundID")->Value1; }

std::vector<const FundGiftInfoConfigRow*> PagesOfFund() {
    std::vector<const FundGiftInfoConfigRow*> pages;
    for (auto& row : FundGiftInfoConfig::Instance->rowList())
        if (row.FundID == Fund()) pages.push_back(&row);
    return pages;
}

S2C_FundGiftInfo DataOf(int page) {
    const auto& pages = UserDataManager::Instance()->fundGiftInfo[Fund()];
    return page < std::ssize(pages) ? pages[static_cast<size_t>(page)] : S2C_FundGiftInfo();
}

RewardState StateAt(const BaseProtocol::Ints& states, size_t place) {
    const int state = place < states.size() ? states[place] : 0;
    return state == 1 ? RewardState::Ready : state == 2 ? RewardState::Taken : RewardState::Short;
}

bool IsOpen(int page) {
    if (page == 0) return true;
    const S2C_FundGiftInfo before = DataOf(page - 1);
    return !before.commonReward.empty() && before.commonReward.back() == 2;
}

}  // namespace

void FundGiftNotification::Awake() {
    BaseSubPanel::Awake();
    btnBuy->shippingType = 3;
    OnReply<S2C_PaymentSuccessful>([this](const S2C_PaymentSuccessful&) { Ask(); });
    track->onClaimAll = [this] {
        C2S_FundGiftLevelReward request;
        request.toggleIndex = page + 1;
        claim.Ask<S2C_FundGift>(request);
    };
    track->onClaim = [this](int, bool) { track->onClaimAll(); };
    OnReply<S2C_FundGift>([this](const S2C_FundGift& reply) {
        if (reply.rtCode != ApiMessage::Success || reply.fundId != Fund()) return;
        if (std::exchange(isFirstOpen, false)) GoToReward(reply.fundInfo);
        ShowFund();
    });
}

void FundGiftNotification::OnShow() {
    BaseSubPanel::OnShow();
    isFirstOpen = true;
    ShowFund();
    Ask();
}

void FundGiftNotification::Ask() {
    C2S_FundGift request;
    request.fundID = Fund();
    Send(request);
}

// Goes to the last page with a reward that can be claimed.
void FundGiftNotification::GoToReward(const std::vector<S2C_FundGiftInfo>& pages) {
    for (const S2C_FundGiftInfo& data : pages) {
        const bool hasReward = std::ranges::count(data.commonReward, 1) > 0 ||
                               (data.isBuy == 1 && std::ranges::count(data.specialReward, 1) > 0);
        if (hasReward && IsOpen(data.pageId - 1)) page = data.pageId - 1;
    }
}

void FundGiftNotification::ShowFund() {
    toggle.Fill(PagesOfFund(), [this](Pages::Tab& tab, const FundGiftInfoConfigRow* row, int index) {
        tab.nameText->text = row->Translate(row->Name_TxLocalize);
        tab.SetActive(IsOpen(index));
        tab.Root()->GetComponent<Widget>()->alpha = index == page ? 1 : 0.6f;
        tab.SetClick([this, index] {
            page = index;
            ShowFund();
        });
    });
    ShowPage();
}

void FundGiftNotification::ShowPage() {
    const auto pages = PagesOfFund();
    if (page >= std::ssize(pages)) return;
    const FundGiftInfoConfigRow& info = *pages[static_cast<size_t>(page)];
    const S2C_FundGiftInfo data = DataOf(page);
    buyItem.Show(RewardsOf(info.FundBuyGetItem, {}, info.FundBuyGetItemNum));
    cumulativeItem.Show(RewardsOf(info.FundCumulativeGetItem, {}, {}));
    for (int i = 0; i < std::min<int>(cumulativeItem.Count(), std::ssize(info.FundCumulativeGetItemNum));
         i++) {
        cumulativeItem[i].numTxt->SetActive(true);
        cumulativeItem[i].numTxt->text = info.FundCumulativeGetItemNum[static_cast<size_t>(i)];
    }
    btnBuy->Show(info.GiftID);
    btnBuy->Root()->SetActive(data.isBuy != 1);

    std::vector<TrackLevel> levels;
    for (auto& row : FundGiftConfig::Instance->rowList()) {
        if (row.FundID != info.FundID || row.ToggleIndex != info.ToggleIndex) continue;
        const size_t place = levels.size();
        levels.push_back({.level = row.Level,
                          .free = {{row.CommonType, row.CommonConfig, row.CommonNum}},
                          .paid = RewardsOf(row.SpecialType, row.SpecialConfig, row.SpecialNum),
                          .freeState = StateAt(data.commonReward, place),
                          .paidState = StateAt(data.specialReward, place)});
    }
    track->Show({.isBought = data.isBuy == 1}, levels);
}

}  // namespace vobrk
