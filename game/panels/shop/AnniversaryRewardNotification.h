#pragma once
#include "game/panels/kit/PriceButton.h"
#include "game/panels/kit/RewardRow.h"
#include "game/protocol/messages/AnniversaryMessages.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

struct AnniversaryRewardConfigRow;

// The prizes of the anniversary: in columns on the left, and on the right the chosen one with its price.
class AnniversaryRewardNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;

    struct RewardItem : Elements {
        EL(Image, highlightImage);
        Group<UIGoodsItem> goodsItem{*this, "goodsItem"};
        EL(Label, typeText);
        EL(Label, nameText);
        EL(Button, btn);
    };
    struct Column : Elements {
        EL(Label, titleText);
        EL(Label, descText);
        Rows<RewardItem> rewardItem{*this, "rewardItem"};
    };
    Rows<Column> column{*this, "column"};
    EL(Label, crystalText);
    Group<UIGoodsItem> goodsItem{*this, "goodsItem"};
    EL(Label, nameText);
    EL(Label, introduceText);
    EL(Label, stateText);
    Group<PriceButton> exchangeBtn{*this, "exchangeBtn"};

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { Send(C2S_OpenAnniversaryRewardView()); }

private:
    using Prize = AnniversaryRewardConfigRow;

    bool CanBeHad(const Prize& prize) const;
    void ShowPrizes(int crystals, const BaseProtocol::Ints& newReached);
    void ShowColumns();
    void ShowCell(RewardItem& cell, const Prize& prize);
    void ShowChosen();
    void Report(const S2C_OpenBox& goods) const;

    int chosen = 0;              // a key of AnniversaryRewardConfig
    BaseProtocol::Ints reached;  // those that can't be bought any more
};

}  // namespace vobrk
