#include "game/panels/kit/RewardRow.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIUtils.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

// Shows what can be in a box that isn't open yet.
class ViewTreasureChestNotification : public BaseUIPanel {
public:
    struct BoxItem : Elements {
        Group<UIGoodsItem> Icon{*this, "Icon"};
        EL(Label, name);
        EL(Label, num);
    };
    EL(Button, closebtn);
    EL(Label, boxintroduce);
    Rows<BoxItem> boxItem{*this, "boxItem"};

    // `box` is a key of NewTreasureConfig. `content` replaces the usual text, unless it is empty.
    void ShowWithParams(int box, const std::string& content) {
        boxItem.Fill(RewardsOfBox(box), [](BoxItem& item, const Reward& reward, int) {
            item.Icon->InitGoodsItem({reward.type, reward.config, reward.num});
            item.Icon->numTxt->text.clear();
            UIUtils::SetItemName(reward.config, reward.type, *item.name);
            item.num->text = Text("x{0}", reward.num);
        });
        boxintroduce->text = content.empty()
                                 ? UIUtils::FastGetBaseTxLocalizeConfigLocalize("OpenTreasureChestToGet", 0)
                                 : content;
        Show();
    }
};

namespace {
const auto registered = PanelClass<ViewTreasureChestNotification>().Sample(200009, "");
}

}  // namespace vobrk
