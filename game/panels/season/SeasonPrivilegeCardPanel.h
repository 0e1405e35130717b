#pragma once
#include "engine/ui/ImageSwiper.h"
#include "game/panels/kit/PackButton.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// The season's privilege card: what it does, and its price or, once it is bought, the button for its gifts.
class SeasonPrivilegeCardPanel : public BaseSubPanel {
public:
    struct DescItem : Elements {
        EL(Label, Desc);
    };
    EL(ImageSwiper, pictures);
    Rows<DescItem> descItem{*this, "descItem"};
    Group<PackButton> buyBtn{*this, "buyBtn"};
    EL(Button, hasBuyBtn);
    EL(Label, saveExpText);  // the experience that it would bring at once

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { UpdateView(); }

private:
    void UpdateView();
    void OnPaid(const S2C_PaymentSuccessful& reply);
};

}  // namespace vobrk
