#pragma once
#include "game/panels/kit/PackButton.h"
#include "game/panels/kit/RewardRow.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// Cards for a week or a month. Their owner gets a box each day.
class MonthCardNotification : public BaseSubPanel {
public:
    struct Line : Elements {
        EL(Label, showTxt);
    };
    struct Card : Elements {
        EL(Image, rebateImg);
        Rows<Line> line{*this, "line"};
        Group<PackButton> buyBtn{*this, "buyBtn"};
    };
    EL(Label, TimeText);
    EL(Image, boxImg);
    RewardRow dayGainItem{*this, "dayGainItem"};
    EL(Button, getBtn);
    EL(Label, getTxt);
    Group<Card> weekCard{*this, "weekCard"};
    Group<Card> monthCard{*this, "monthCard"};

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { OnShow(); }

private:
    void ShowState();
    void ShowCard(Card& card, bool isForMonth);

    Awaited claim;
};

}  // namespace vobrk
