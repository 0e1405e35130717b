#pragma once
#include <optional>
#include <string>

#include "engine/ui/Widget.h"
#include "game/ui/dialogs/TipsNotification.h"

namespace vobrk {

struct RelicsConfigRow;

// What a panel shows of a good: anything that an account can have or be given.
struct Goods {
    std::string name;  // in the player's language
    std::string icon;  // "atlas/name"
    int rarity = 0;    // 0 to 4
};

namespace UIUtils {

// A good is named by its type, an id of MaterialConfig. Those of GoodsType stand for a whole table, in which
// `config` is the key. None when its table doesn't have it.
// `iconType` picks a material's picture: 0 small, 1 big, 2 as in shops.
std::optional<Goods> FindGoods(int type, const std::string& config, int iconType = 0);
bool IsRelicPiece(int type);

Color GetGameItemColor(int rarity);
std::string GetGameItemColorStr(int rarity);  // "传说"

// For lists that are coloured or sorted by kinds of goods: relics, pets, emojis, … count as their kind does.
int GetMaterialRarity(int type, const std::string& config);

void SetItemName(const std::string& config, int type, Widget& text, bool isColor = true);
// What kind of good it is, "传说皮肤", in the colour of its rarity.
void SetMaterialColorByRarity(const std::string& config, int type, Widget& text);
std::string GetPetSigilTypeName(int type);

// The colour that a currency has in texts.
Color GetMoneyColorNew(int moneyType);

// Shows what a good is for as long as the button is pressed. Of a card the collection's explanation or, with
// `detailContent`, what it does.
void SetItemTipsBtn(Widget& clickBtn, int type, const std::string& config, bool detailContent = false,
                    TipsPosition tipsPosition = TipsPosition::Up);

}  // namespace UIUtils

namespace RelicsUtils {

std::string ValueText(const RelicsConfigRow& row, float value);     // "10%", "10点" or "10"
std::string GetEffectStr(const RelicsConfigRow& row, float value);  // "攻击力10%"

}  // namespace RelicsUtils

}  // namespace vobrk
