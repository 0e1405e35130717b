#include "game/config/tables/GiftPacks.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/GiftPack.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIUtils.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

// Lists what is in a pack of the week.
class NewWeeklyGiftPackInfoNotification : public BaseUIPanel {
public:
    struct Item : Elements {
        Group<UIGoodsItem> goodsItem{*this, "goodsItem"};
        EL(Label, goodsText);
    };
    EL(Label, nameText);
    EL(Image, icon);
    EL(Image, iconFrame);
    EL(Label, buyNumText);
    Rows<Item> item{*this, "item"};
    Group<PackButton> buyBtn{*this, "buyBtn"};
    EL(Button, closeBtn);

    void ShowWithParams(const S2C_GiftPackData& pack, int) {
        Show();
        const auto* row = GiftpackConfig::Instance->TryGet(pack.gifpackID);
        if (!row) return Hide();
        nameText->text = row->Translate(row->Name_TxLocalize);
        ShowPackIcon(*icon, *iconFrame, row->GiftPackIconPath);
        buyNumText->SetActive(pack.totalbuyNum != -1);
        buyNumText->text =
            Utils::FormatTerm("限购（{0}/{1}）", pack.totalbuyNum - pack.lavebuyNum, pack.totalbuyNum);
        item.Fill(RewardsOf(row->Type, row->Config, row->Num), [](Item& cell, const Reward& good, int) {
            cell.goodsItem->InitGoodsItem({good.type, good.config, good.num});
            UIUtils::SetItemName(good.config, good.type, *cell.goodsText);
        });
        buyBtn->Show(pack.gifpackID, IsLeft(pack));
        buyBtn->onPaid = [this](const S2C_PaymentSuccessful&) { Hide(); };
    }
};

static const auto registered = PanelClass<NewWeeklyGiftPackInfoNotification>().Sample(S2C_GiftPackData(), 0);

}  // namespace vobrk
