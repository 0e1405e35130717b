#pragma once
#include "game/panels/kit/PriceButton.h"
#include "game/ui/goods/UIGoodsItem.h"

namespace vobrk {

// What something costs, as "have/needed", red where there isn't enough. Its layout is one slot in a Flow:
//     {"n": "cost", "use": "^^Cost.prefab"}
//     Costs cost{*this, "cost"};
//     cost.Show({{2311, 3}, {100, 50}});
//     if (cost.IsEnough()) …
struct CostItem : Elements {
    Group<UIGoodsItem> goodsItem{*this, "goodsItem"};
    EL(Label, costText);
};
class Costs : public Rows<CostItem> {
public:
    using Rows<CostItem>::Rows;
    void Show(PriceList newPrices);
    bool IsEnough() const;  // if not, it also tells the player what is missing

private:
    PriceList prices;
};

}  // namespace vobrk
