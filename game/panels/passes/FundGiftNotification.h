#pragma once
#include "game/panels/kit/Awaited.h"
#include "game/panels/kit/PackButton.h"
#include "game/panels/kit/Pages.h"
#include "game/panels/kit/RewardTrack.h"
#include "game/protocol/messages/RechargeMessages.h"

namespace vobrk {

// The fund of the echo dream, a page of the activity hub. Its own pages open one after another.
class FundGiftNotification : public BaseSubPanel {
public:
    Rows<Pages::Tab> toggle{*this, "toggle"};
    RewardRow buyItem{*this, "buyItem"}, cumulativeItem{*this, "cumulativeItem"};
    Group<PackButton> btnBuy{*this, "btnBuy"};
    Group<RewardTrack> track{*this, "track"};

protected:
    void Awake() override;
    void OnShow() override;

private:
    void Ask();
    void GoToReward(const std::vector<S2C_FundGiftInfo>& pages);
    void ShowFund();
    void ShowPage();

    int page = 0;
    bool isFirstOpen = true;
    Awaited claim;
};

}  // namespace vobrk
