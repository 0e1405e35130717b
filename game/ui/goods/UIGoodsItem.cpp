#include "game/ui/goods/UIGoodsItem.h"

#include "engine/ui/Animate.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

void UIGoodsItem::InitGoodsItem(const UIGoodsItemData& data, int iconType) {
    index = data.Index;
    Widget& slot = *Root()->GetComponent<Widget>();
    auto goods = UIUtils::FindGoods(data.Type, data.Config, iconType);
    const int rarity = goods ? std::clamp(goods->rarity, 0, 4) : 0;
    slot.SetSprite(data.BgPath.empty() ? Text("Panels/slot_{0}", rarity) : data.BgPath);
    iconImg->SetActive(goods.has_value());
    if (goods) iconImg->SetSprite(goods->icon);
    relicsPiecesRarity->SetActive(UIUtils::IsRelicPiece(data.Type));
    numTxt->text = data.Num >= 2 ? std::to_string(data.Num) : "";
    UIUtils::SetItemTipsBtn(slot, data.Type, data.Config);
}

void UIGoodsItem::SetCanClickRewardAnimation(bool isSteady) {
    if (tween) tween->Kill();
    tween = nullptr;
    effect->alpha = 1;
    if (!isSteady) tween = Animate::Blink(*effect.Object(), 0.3f, 0.8f);
}

void UIGiftGoodsItem::SetGiftGoodsItem(int type, int num, const std::string& config) {
    InitGoodsItem({type, config, num});
    UIUtils::SetItemTipsBtn(*Root()->GetComponent<Widget>(), type, config, true);
}

void AwardItem::Init(const AwardItemData& data) {
    thisData = data;
    InitGoodsItem({data.itemType, data.config, data.num, data.index, Text("Panels/slot_{0}", data.rarity)},
                  2);
    indexTxt->text = std::to_string(data.index);
}

}  // namespace vobrk
