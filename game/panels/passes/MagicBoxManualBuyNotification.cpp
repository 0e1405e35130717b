#include "game/panels/passes/MagicBoxManualBuyNotification.h"

#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/config/tables/Cards.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/RewardTrack.h"
#include "game/panels/passes/Manual.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"

namespace vobrk {

namespace {

const PanelClass<MagicBoxManualBuyNotification> registered;

void OnPaid(Manual::Pack pack) {
    const auto* type = NewCardTypeConfig::Instance->TryGet(Manual::Own().cardType);
    if (type && pack != Manual::GoldToDiamondPack)
        Toast("卡牌魔盒购买成功提示确定流派", type->Translate(type->Name_TxLocalize));
    const char* bought = pack == Manual::GoldPack ? "1" : pack == Manual::DiamondPack ? "2" : "3";
    LogManager::LogEventToServer(30026, {"0", bought, std::to_string(Manual::Own().cardType)});
    Send(C2S_MagicBoxManualView());
}

}  // namespace

void MagicBoxManualBuyNotification::Awake() {
    BaseUIPanel::Awake();
    maskBtn->SetClick([] { Toast("流派已确定"); });
    selectScroll->OnMoveStart = [this] {
        isTurning = true;
        ShowOffers();
    };
    selectScroll->SelectAction.Add(Listener<SelectScroll::ItemInfo>(
        [this](const SelectScroll::ItemInfo& item) { Select(item.keyInfo); }));
    goldBuyBtn->onPaid = [](auto&) { OnPaid(Manual::GoldPack); };
    diamondBuyBtn->onPaid = [](auto&) {
        OnPaid(Manual::Own().manualBuyType == Manual::None ? Manual::DiamondPack : Manual::GoldToDiamondPack);
    };
    OnReply<S2C_MagicBoxManualView>([this](const S2C_MagicBoxManualView& reply) {
        if (reply.rtCode != ApiMessage::Success) return;
        // The player may have bought it on another device, for another type of cards.
        Manual::Own().manualBuyType == Manual::None ? ShowOffers() : Begin();
    });
    // Nothing can be bought until the service has confirmed the type.
    OnReply<S2C_MagicBoxManualSelectCardType>([this](const S2C_MagicBoxManualSelectCardType& reply) {
        if (reply.rtCode != ApiMessage::Success) return Send(C2S_MagicBoxManualView());
        Select(turnedTo);  // the player may have turned to another type meanwhile
    });
}

void MagicBoxManualBuyNotification::OnShow() {
    BaseUIPanel::OnShow();
    Begin();
}

void MagicBoxManualBuyNotification::Begin() {
    ShowTypes();
    ShowOffers();
}

// Starts the list with the type that the service has.
void MagicBoxManualBuyNotification::ShowTypes() {
    std::vector<SelectScroll::ItemInfo> types;
    for (auto& row : NewCardTypeConfig::Instance->rowList())
        types.push_back({row.Translate(row.Name_TxLocalize), row.Sprite, row.ID});
    const auto first = std::ranges::find(types, Manual::Own().cardType, &SelectScroll::ItemInfo::keyInfo);
    if (first != types.end()) std::ranges::rotate(types, first);
    turnedTo = Manual::Own().cardType;
    isTurning = false;
    selectScroll->Init(types);
}

void MagicBoxManualBuyNotification::Select(int type) {
    isTurning = type != Manual::Own().cardType && Manual::Own().manualBuyType == Manual::None;
    turnedTo = type;
    if (isTurning) {
        C2S_MagicBoxManualSelectCardType request;
        request.cardType = type;
        Send(request);
    }
    ShowOffers();
}

void MagicBoxManualBuyNotification::ShowOffers() {
    const int tier = Manual::Own().manualBuyType;
    stars->Show(tier == Manual::None ? turnedTo : Manual::Own().cardType);
    std::vector<Reward> gold, diamond;
    for (const MagicBoxManualConfigRow& row : MagicBoxManualConfig::Instance->rowList())
        (row.IsExtra ? diamond : gold)
            .push_back(Manual::SpecialOf(row, tier == Manual::None ? turnedTo : Manual::Own().cardType));
    goldItem.Show(SumOf(gold));
    diamondItem.Show(SumOf(diamond));
    maskBtn->SetActive(tier != Manual::None);
    goldBuyBtn->Show(Manual::GoldPack);
    diamondBuyBtn->Show(tier == Manual::Gold ? Manual::GoldToDiamondPack : Manual::DiamondPack);
    for (Widget* button : {goldBuyBtn.Get(), diamondBuyBtn.Get()}) button->interactable = !isTurning;
    goldBuyBtn->Root()->SetActive(tier == Manual::None);
    diamondBuyBtn->Root()->SetActive(tier != Manual::Diamond);
    goldUnlockedText->SetActive(tier != Manual::None);
    diamondUnlockedText->SetActive(tier == Manual::Diamond);
}

}  // namespace vobrk
