#include <algorithm>

#include "game/account/answers/Answers.h"
#include "game/account/money/Rewards.h"
#include "game/config/tables/LobbyShop.h"
#include "game/protocol/messages/AnniversaryMessages.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/protocol/messages/ShopMessages.h"

namespace vobrk::Answers {

namespace {

void PayShopRefresh(const S2C_RefreshShop& reply) {
    const auto* shop = FindRow<OutsideShopConfig>(reply.outsideShopConfig);
    const int used = shop ? shop->RefreshTimeNum - reply.refreshTimeNumLeft - 1 : -1;
    if (used < 0) return;
    const auto place = static_cast<size_t>(used);
    if (place < std::min(shop->RefreshTimeNumCostType.size(), shop->RefreshTimeNumCostNum.size()))
        Utils::CostMoneyNum(shop->RefreshTimeNumCostType[place], shop->RefreshTimeNumCostNum[place]);
}

// Cat coins come without the popup.
void ShowExchanged(const S2C_OpenBox& goods) {
    constexpr int catCoin = 35;
    S2C_OpenBox shown;
    for (size_t i = 0; i < std::min(goods.typeArray.size(), goods.numArray.size()); i++) {
        const int type = goods.typeArray[i], num = goods.numArray[i];
        if (type == catCoin) {
            Utils::AddOutsideType(type, "", num);
            continue;
        }
        shown.typeArray.push_back(type);
        shown.configArray.push_back(i < goods.configArray.size() ? goods.configArray[i] : "");
        shown.numArray.push_back(num);
    }
    UIUtils::NewOpenBox(goods.boxID, shown.typeArray, shown.configArray, shown.numArray);
}

// The first slot of one store is free each day.
void LookForGift(UserDataManager& user, const std::string& store, const ShopData& first) {
    if (store != "MagicShop") return;
    user.IsFreeGoods = first.num >= 1 && first.costNum == 0;
    Mark("LobbyUI_Shop");
}

void HearShop() {
    OnSuccess<S2C_RefreshShop>([](auto&, auto& reply) { PayShopRefresh(reply); });
    OnSuccess<S2C_ShopBuy>([](auto& user, auto& reply) {
        UIUtils::NewOpenBox(0, reply.type, reply.config, reply.Num);
        if (reply.index == 0) LookForGift(user, reply.outsideShopConfig, reply.shopData);
    });
    OnSuccess<S2C_ShopList>([](auto& user, auto& reply) {
        const auto& slots = reply.shopDataArray;
        LookForGift(user, reply.outsideShopConfig, slots.empty() ? ShopData() : slots[0]);
    });
    OnSuccess<S2C_ExplicitItemExchange>([](auto&, auto& reply) { ShowExchanged(reply.itemData); });
    OnSuccess<S2C_ActivityExchange>([](auto&, auto& reply) {
        UIUtils::NewOpenBox(0, reply.typeArray, reply.configArray, reply.numArray);
    });
    OnSuccess<S2C_AnniversaryExchangeReward>([](auto&, auto& reply) { UIUtils::NewOpenBox(reply.itemData); });
}

const Hearer registered(&HearShop);

}  // namespace

}  // namespace vobrk::Answers
