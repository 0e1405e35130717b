#pragma once
#include "game/panels/kit/Countdown.h"
#include "game/panels/kit/PackButton.h"
#include "game/panels/kit/RewardRow.h"

namespace vobrk {

// A card with a gift pack from the server's list: what is in it, what it costs, how often and how long it can
// be bought. A touch opens its details, where it can be bought, too. So the panel must update its packs at
// each S2C_PaymentSuccessful. Its layout is "^^GiftPack.prefab".
//     Rows<GiftPack> pack{*this, "pack"};
//     SortForShop(packs);
//     pack.Fill(packs, [](GiftPack& card, auto& data, int) { card.Show(data); });
struct GiftPack : Elements {
    EL(Image, giftPackBG);
    EL(Button, checkBtn);
    EL(Image, giftPackIcon);
    EL(Image, cardRarityImage);
    EL(Label, giftNameText);
    EL(Label, limitText);
    EL(Box, timeObj);
    EL(Countdown, timeText);
    EL(Box, discountObj);
    EL(Label, discountText);
    RewardRow goodsItem{*this, "goodsItem"};
    Group<PackButton> buyBtn{*this, "buyBtn"};

    // `toldAt`: when the server told the time left, by our clock. For the account's own list this is
    // giftPacksToldAt.
    void Show(const S2C_GiftPackData& pack, double toldAt = Clock::Seconds());
};

// Shows the picture that a GiftPackIconPath names. Behind a ";" the path has the picture's scale or its
// frame.
void ShowPackIcon(Widget& icon, Widget& frame, const std::string& path);

bool IsLeft(const S2C_GiftPackData& pack);
void SortForShop(std::vector<S2C_GiftPackData>& packs);  // sold-out packs come last

}  // namespace vobrk
