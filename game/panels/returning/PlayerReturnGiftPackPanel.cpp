#include "game/panels/returning/PlayerReturnGiftPackPanel.h"

#include "engine/base/Kinds.h"
#include "game/account/Send.h"
#include "game/protocol/ApiMessage.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<PlayerReturnGiftPackPanel> registered;

void Ask() { Send(C2S_PlayerReturnGiftPack()); }

}  // namespace

void PlayerReturnGiftPackPanel::Awake() {
    BaseSubPanel::Awake();
    OnReply<S2C_PlayerReturnGiftPack>([this](const S2C_PlayerReturnGiftPack& reply) {
        if (reply.rtCode != ApiMessage::Success) return;
        std::vector<S2C_GiftPackData> packs(reply.giftpackRefreshArray.begin(),
                                            reply.giftpackRefreshArray.end());
        SortForShop(packs);
        giftItem.Fill(packs, [](GiftPack& card, const S2C_GiftPackData& data, int) { card.Show(data); });
    });
    // A pack was bought or taken, here or in its details.
    OnReply<S2C_PaymentSuccessful>([](const S2C_PaymentSuccessful&) { Ask(); });
    OnReply<S2C_RefreshGiftPack>([](const S2C_RefreshGiftPack&) { Ask(); });
}

void PlayerReturnGiftPackPanel::OnShow() {
    BaseSubPanel::OnShow();
    Ask();
}

}  // namespace vobrk
