#pragma once
#include "game/panels/kit/PriceButton.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/ui/BaseUIPanel.h"
#include "game/ui/goods/UIGoodsItem.h"

namespace vobrk {

// The details of a ware. The code that shows it also says which request its button sends:
//     UIPanelManager::ShowPanel<NewStoreItemInfoNotification>(offer);
//     UIPanelManager::GetPanel<NewStoreItemInfoNotification>()->Sells<S2C_ShopBuy>([…] { return request; });
class NewStoreItemInfoNotification : public BaseUIPanel {
public:
    EL(Button, closebtn);
    Group<UIGoodsItem> item{*this, "item"};
    EL(Label, ItemNameTxt);
    EL(Label, ItemTypeTxt);
    EL(Label, explan);
    EL(Label, caption);
    Group<PriceButton> buybtn{*this, "buybtn"};

    void ShowWithParams(const ShopData& data);

    template <class Reply, class Make>
    void Sells(Make make) {
        buybtn->Buys<Reply>(std::move(make));
        buybtn->Root()->GetComponent<Widget>()->AddClick([this] {
            if (!buybtn->IsWaiting()) Hide();  // the question has opened
        });
    }

protected:
    void Awake() override;

private:
    void Describe(const ShopData& data);
    template <class Row>
    void Explain(const Row* row);
};

}  // namespace vobrk
