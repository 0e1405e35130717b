#include "game/panels/gifts/CommonGiftPackNotification.h"

#include "engine/base/Kinds.h"
#include "game/account/UserDataManager.h"
#include "game/protocol/ApiMessage.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<CommonGiftPackNotification> registered;
}

void CommonGiftPackNotification::Awake() {
    BaseSubPanel::Awake();
    OnReply<S2C_ActivityFlipCardInfo>([this](const S2C_ActivityFlipCardInfo& reply) {
        if (reply.rtCode != ApiMessage::Success) return;
        toldAt = Clock::Seconds();
        ShowPacks();
    });
    OnReply<S2C_PaymentSuccessful>([](const S2C_PaymentSuccessful&) { Send(C2S_ActivityFlipCardInfo()); });
}

// The time left isn't known exactly until the new answer comes.
void CommonGiftPackNotification::OnShow() {
    BaseSubPanel::OnShow();
    toldAt = Clock::Seconds();
    ShowPacks();
    Send(C2S_ActivityFlipCardInfo());
}

void CommonGiftPackNotification::ShowPacks() {
    auto packs = UserDataManager::Instance()->activityFlipCardInfo.giftpackData;
    std::vector<S2C_GiftPackData> sorted(packs.begin(), packs.end());
    SortForShop(sorted);
    noneText->SetActive(sorted.empty());
    pack.Fill(sorted, [this](GiftPack& card, const S2C_GiftPackData& data, int) { card.Show(data, toldAt); });
}

}  // namespace vobrk
