#pragma once
#include <optional>
#include <string>

#include "engine/ui/Elements.h"

namespace vobrk {

// What a panel shows of a good: anything that an account can have or be given.
struct Goods {
    std::string name;  // in the player's language
    std::string icon;  // "atlas/name"
    int rarity = 0;    // 0 to 4
};

namespace UIUtils {

// A good is named by its type, an id of MaterialConfig. Some types stand for a whole table, in which `config`
// is the key: 7 cards, 8 characters, 9 skins, 10 relics, … None when its table doesn't have it.
std::optional<Goods> FindGoods(int type, const std::string& config);

Color GetGameItemColor(int rarity);
std::string GetGameItemColorStr(int rarity);  // "传说"
void SetItemName(const std::string& config, int type, Widget& text, bool isColor = true);

}  // namespace UIUtils

struct UIGoodsItemData {
    int Type;
    std::string Config;
    int Num = 1;
};

// The slot that shows a good in every panel: its picture, how many, and by its colour how rare it is. Its
// layout is "^^GoodsItem.prefab".
//     Rows<UIGoodsItem> goodsItem{*this, "goodsItem"};         // or Group<UIGoodsItem> for a single one
//     goodsItem->InitGoodsItem({7, "FrostNova"});
struct UIGoodsItem : Elements {
    EL(Image, iconImg);
    EL(Label, numTxt);
    void InitGoodsItem(const UIGoodsItemData& data);
};

}  // namespace vobrk
