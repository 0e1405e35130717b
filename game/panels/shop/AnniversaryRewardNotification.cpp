#include "game/panels/shop/AnniversaryRewardNotification.h"

#include <algorithm>

#include "game/account/connection/LogManager.h"
#include "game/account/money/Prices.h"
#include "game/config/GoodsType.h"
#include "game/config/tables/Anniversary.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

const PanelClass<AnniversaryRewardNotification> registered;

std::string TextOfColumn(const char* setting, int column) {
    const auto& row = *BaseSettingConfig::Instance->Get(setting);
    return row.Translate(row.Value2.at(static_cast<size_t>(column)));
}

std::string IntroductionOf(const AnniversaryRewardConfigRow& prize) {
    if (GoodsType{prize.ForUIType} == GoodsType::Skin) return Utils::GetTranslationSafely("周年典藏皮肤");
    if (GoodsType{prize.ForUIType} == GoodsType::Card) {
        const auto& card = *CardConfig::Instance->Get(prize.ForUIConfig);
        return card.Translate(card.Introduction_TxLocalize);
    }
    const auto& material = *MaterialConfig::Instance->Get(prize.ForUIType);
    return material.Translate(material.Introduction_TxLocalize);
}

}  // namespace

void AnniversaryRewardNotification::Awake() {
    BaseUIPanel::Awake();
    exchangeBtn->Buys<S2C_AnniversaryExchangeReward>([this] {
        C2S_AnniversaryExchangeReward request;
        request.index = chosen;
        return std::optional(request);
    });
    OnReply<S2C_OpenAnniversaryRewardView>([this](const S2C_OpenAnniversaryRewardView& reply) {
        if (reply.rtCode != ApiMessage::Success) return;
        ShowPrizes(reply.anniversCystalNum, reply.rewardStateArray);
    });
    OnReply<S2C_AnniversaryExchangeReward>([this](const S2C_AnniversaryExchangeReward& reply) {
        if (reply.rtCode != ApiMessage::Success) return;
        Report(reply.itemData);
        ShowPrizes(reply.anniversCystalNum, reply.rewardStateArray);
        Toast("兑换成功");
    });
}

void AnniversaryRewardNotification::OnShow() {
    BaseUIPanel::OnShow();
    chosen = AnniversaryRewardConfig::Instance->rowList()[0].ID;
    ShowColumns();
    ShowChosen();
    Send(C2S_OpenAnniversaryRewardView());
}

bool AnniversaryRewardNotification::CanBeHad(const Prize& prize) const {
    return prize.MoneyType > 0 && std::ranges::count(reached, prize.ID) == 0;
}

void AnniversaryRewardNotification::ShowPrizes(int crystals, const BaseProtocol::Ints& newReached) {
    reached = newReached;
    crystalText->text = Utils::FormatTerm("HaveAnniversaryCrystal", crystals);
    ShowColumns();
    ShowChosen();
}

// The columns are in the order in which the table first names them.
void AnniversaryRewardNotification::ShowColumns() {
    std::vector<std::pair<int, std::vector<const Prize*>>> columns;
    for (const Prize& prize : AnniversaryRewardConfig::Instance->rowList()) {
        auto same = std::ranges::find(columns, prize.ColumnIndex, [](auto& one) { return one.first; });
        if (same == columns.end()) same = columns.insert(same, {prize.ColumnIndex, {}});
        same->second.push_back(&prize);
    }
    column.Fill(columns, [this](Column& item, auto& prizes, int) {
        item.titleText->text = TextOfColumn("AnniversaryRewardColumnName", prizes.first);
        item.descText->text = TextOfColumn("AnniversaryRewardColumnDesc", prizes.first);
        item.rewardItem.Fill(prizes.second,
                             [this](RewardItem& cell, const Prize* prize, int) { ShowCell(cell, *prize); });
    });
}

void AnniversaryRewardNotification::ShowCell(RewardItem& cell, const Prize& prize) {
    cell.goodsItem->InitGoodsItem({prize.ForUIType, prize.ForUIConfig, prize.ForUINum});
    UIUtils::SetItemName(prize.ForUIConfig, prize.ForUIType, *cell.nameText, false);
    UIUtils::SetMaterialColorByRarity(prize.ForUIConfig, prize.ForUIType, *cell.typeText);
    cell.highlightImage->SetActive(prize.ID == chosen);
    cell.Root()->GetComponent<Widget>()->alpha = CanBeHad(prize) ? 1 : 0.6f;
    cell.btn->SetClick([this, id = prize.ID] {
        chosen = id;
        ShowColumns();
        ShowChosen();
    });
}

void AnniversaryRewardNotification::ShowChosen() {
    const Prize& prize = *AnniversaryRewardConfig::Instance->Get(chosen);
    goodsItem->InitGoodsItem({prize.ForUIType, prize.ForUIConfig, prize.ForUINum});
    UIUtils::SetItemName(prize.ForUIConfig, prize.ForUIType, *nameText, false);
    introduceText->text = IntroductionOf(prize);
    exchangeBtn->SetActive(CanBeHad(prize));
    exchangeBtn->Show(prize.MoneyType, prize.MoneyNum, UIUtils::Buying(nameText->text));
    stateText->SetActive(!CanBeHad(prize));
    stateText->text =
        Utils::GetTranslationSafely(prize.MoneyType < 1 ? "该奖品不可兑换" : "该奖品到达获取上限");
}

void AnniversaryRewardNotification::Report(const S2C_OpenBox& goods) const {
    const int price = AnniversaryRewardConfig::Instance->Get(chosen)->MoneyNum;
    LogManager::LogEventToServer(
        50009, {"0", "0", std::to_string(goods.boxID), Join(goods.typeArray, ";"),
                Join(goods.configArray, ";"), Join(goods.numArray, ";"), std::to_string(price)});
}

}  // namespace vobrk
