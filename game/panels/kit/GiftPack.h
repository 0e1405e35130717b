#pragma once
#include "game/panels/kit/Countdown.h"
#include "game/panels/kit/PackButton.h"
#include "game/panels/kit/RewardRow.h"

namespace vobrk {

// A gift pack on its card, as the server's list of packs says: what lies in it, what it costs, how often and
// how long it can be bought. A touch shows its details, which sell it, too: so its panel looks again at each
// S2C_PaymentSuccessful. Its layout is "^^GiftPack.prefab".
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

    // `toldAt`: when the time left was true, by the clock; of the account's own list that is giftPacksToldAt.
    void Show(const S2C_GiftPackData& pack, double toldAt = Clock::Seconds());
};

// The picture that a GiftPackIconPath names, with its size or its frame behind a ";".
void ShowPackIcon(Widget& icon, Widget& frame, const std::string& path);

bool IsLeft(const S2C_GiftPackData& pack);
void SortForShop(std::vector<S2C_GiftPackData>& packs);  // what is sold out comes last

}  // namespace vobrk
