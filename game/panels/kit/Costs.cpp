#include "game/panels/kit/Costs.h"

#include <algorithm>

#include "game/account/money/Prices.h"

namespace vobrk {

void Costs::Show(PriceList newPrices) {
    prices = std::move(newPrices);
    Fill(prices, [](CostItem& item, const Price& price, int index) {
        item.goodsItem->InitGoodsItem({price.moneyType, "", 1, index});
        item.costText->arrange = [text = item.costText.Get(), price] {  // the balance can change at any time
            UIUtils::SetMoneyCostTextNew(*text, price.moneyType, price.num);
        };
        item.costText->ArrangeNow();
    });
}

bool Costs::IsEnough() const {
    return std::ranges::all_of(prices, [](const Price& price) {
        return UIUtils::ShowToastIfEnoughToBuy(price.moneyType, price.num);
    });
}

}  // namespace vobrk
