#pragma once
#include <string>

#include "engine/ui/Elements.h"
#include "engine/ui/Tween.h"

namespace vobrk {

struct UIGoodsItemData {
    int Type = 0;
    std::string Config{};
    int Num = 1;
    int Index = 0;         // in its list
    std::string BgPath{};  // the slot's picture; none: by the rarity
};

// The slot that shows a good in every panel: its picture, how many there are, and its rarity as a colour.
// While it is held down, a tip explains the good. Its layout is "^^GoodsItem.prefab".
//     Rows<UIGoodsItem> goodsItem{*this, "goodsItem"};         // or Group<UIGoodsItem> for a single one
//     goodsItem->InitGoodsItem({7, "FrostNova"});
//     goodsItem->SetClick([this] { … });                       // does this, too
struct UIGoodsItem : Elements {
    EL(Image, iconImg);
    EL(Image, relicsPiecesRarity);  // marks pieces of relics
    EL(Label, numTxt);
    // Hidden until the owner shows them.
    EL(Image, borderImg);
    EL(Image, effect);   // can be taken now
    EL(Image, darkImg);  // over what has been taken
    EL(Image, lockImg);
    EL(Image, getImg);   // has been taken
    EL(Label, tipsTxt);  // a word on its upper edge
    int index = 0;

    void InitGoodsItem(const UIGoodsItemData& data, int iconType = 0);

    void SetGoodsItemBgImg(bool isShow) { Root()->GetComponent<Widget>()->showsPicture = isShow; }
    void SetGoodsItemGetImg(bool isShow) { getImg->SetActive(isShow); }
    void SetGoodsItemDarkImg(bool isShow) { darkImg->SetActive(isShow); }
    void SetGoodsItemEffect(bool isShow) { effect->SetActive(isShow); }
    void SetGoodsItemLockImg(bool isShow) { lockImg->SetActive(isShow); }
    void SetTipsTextShowOrHide(bool isShow) { tipsTxt->SetActive(isShow); }

    // The effect shines steadily, or comes and goes.
    void SetCanClickRewardAnimation(bool isSteady);

private:
    TweenPtr tween;
};

// The slot of gift packs: a card's tip says what the card does.
struct UIGiftGoodsItem : UIGoodsItem {
    void SetGiftGoodsItem(int type, int num, const std::string& config);
};

struct AwardItemData {
    int itemType = 0;
    int num = 0;
    int rarity = 0;
    int index = 0;
    std::string config{};
};

// A cell of a turntable or wheel. Its layout is "^^AwardItem.prefab".
struct AwardItem : UIGoodsItem {
    EL(Label, indexTxt);
    EL(Image, selectBoxImg);
    AwardItemData thisData;

    void Init(const AwardItemData& data);
    void SetSelectBoxShow(bool show) { selectBoxImg->SetActive(show); }
};

}  // namespace vobrk
