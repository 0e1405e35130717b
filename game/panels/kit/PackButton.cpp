#include "game/panels/kit/PackButton.h"

#include "game/account/money/Money.h"
#include "game/config/MoneyType.h"
#include "game/config/tables/GiftPacks.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

constexpr int vouchers = static_cast<int>(MoneyType::Vouchers);

bool IsFree(int pack) {
    const auto* row = GiftpackConfig::Instance->TryGet(pack);
    return row && row->Price == 0;
}

}  // namespace

void PackButton::Show(int newPack, bool newIsLeft, int newCount) {
    pack = newPack;
    isLeft = newIsLeft;
    count = newCount;
    isBuying = Payment::Instance()->IsBuying(pack);
    Widget& button = *Root()->GetComponent<Widget>();
    Utils::SetUsable(button, isLeft);
    const bool isGift = isLeft && IsFree(pack);
    redImg->SetActive(isGift);
    button.SetSprite(isGift ? "Panels/button_gold" : "Panels/button");
    plain = isGift ? Utils::Int2Color(0x4A2808) : Color();
    costNumText->style.outline = 0;
    if (isBuying) {
        ShowPrice("", UIUtils::FastGetBaseTxLocalizeConfigLocalize("Purchasing", 0));
    } else if (!isLeft || IsFree(pack)) {
        ShowPrice("", Utils::GetTranslationSafely(isLeft ? "免费" : "已售罄"));
    } else {
        ShowPrice(Payment::TakesMoney() && !HasEnough() ? "NewGiftPackNotification/gameGiftUINew_rmbIcon"
                                                        : "NewGiftPackNotification/gameMoneyIcon_voucher_1",
                  std::to_string(Payment::Vouchers(pack, count)));
    }
    button.SetClick([this] { Buy(); });
    button.arrange = [this] { Look(); };
}

bool PackButton::HasEnough() const { return Utils::IsMoneyEnough(vouchers, Payment::Vouchers(pack, count)); }

// The same pack may also be ordered from another panel.
void PackButton::Look() {
    if (isBuying != Payment::Instance()->IsBuying(pack)) Show(pack, isLeft, count);
    ShowEnough(!isLeft || isBuying || HasEnough() || Payment::TakesMoney());
    Root()->GetComponent<Widget>()->alpha = free || isBuying ? 0.6f : 1;
}

void PackButton::Buy() {
    if (!isLeft || isBuying) return;
    if (IsFree(pack)) {
        C2S_GetGiftPackForFree request;
        request.giftpackID = pack;
        return free.Ask<S2C_OpenBox>(request);
    }
    auto tell = [this, button = Ref<SceneObject>(Root())](const S2C_PaymentSuccessful& reply) {
        if (button && onPaid) onPaid(reply);
    };
    Payment::Instance()->CallPayment(
        {.giftPackID = pack, .buyNum = count, .onPaid = tell, .shippingType = shippingType});
}

}  // namespace vobrk
