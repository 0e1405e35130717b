/*
 * Declares a page made of two lists, small entry buttons and large poster cards, which can be
 * redrawn separately.
 */
#pragma once
#include "game/panels/kit/PackButton.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// Recommendations: the posters of the last login, and buttons that lead to the current offers.
class RecommendSubPanel : public BaseSubPanel {
public:
    struct Entry : Elements {
        EL(Image, iconImg);
        EL(Label, nameText);
        EL(Image, redImg);
    };
    // One card serves for two cases: a pack sold on the spot, with buyBtn and with CheckBtn for
    // its details, or a way to another panel through goBtn.
    struct RecomItem : Elements {
        EL(Image, GiftPackBg);
        EL(Label, NameText);
        EL(Label, giftPackNameTxt);
        EL(Label, tipsText);
        EL(Box, discount);
        EL(Label, discountTxt);
        EL(Button, CheckBtn);
        EL(Button, goBtn);
        Group<PackButton> buyBtn{*this, "buyBtn"};
    };
    Rows<Entry> entry{*this, "entry"};
    Rows<RecomItem> item{*this, "item"};

protected:
    void Awake() override;
    void OnShow() override;
    // Draws both lists again, since offers and packs may have changed while the connection was
    // down.
    void UpdateByReconnect() override { OnShow(); }

private:
    void ShowEntries();
    void ShowPosters();
    static void ShowFixedPacks(RecomItem& card);
    void ShowPoster(RecomItem& card, const std::string& poster);
};

}  // namespace vobrk
