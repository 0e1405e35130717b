#pragma once
#include <functional>
#include <string>

#include "game/ui/UIUtils.h"

namespace vobrk {

struct GoldConfigRow;

// What panels show of a thing in a run, named by its ItemType and the key of its row. Behind a weapon's key
// may stand "^" and the skin that it belongs to.
struct GameItem {
    std::string name, introduction;
    std::string icon;
    int rarity = 0;          // 0 to 4
    std::string rarityName;  // "传说典藏卡牌"
    UIUtils::Tip tip;
};

namespace UIUtils {

GameItem FindGameItem(int type, const std::string& config);

// Where it is shown; what a panel doesn't have is left out. Held down, the button tells what the thing is.
struct GameItemWidgets {
    Widget* btn = nullptr;
    Widget* itemImage = nullptr;
    Widget* rarityImage = nullptr;  // gets raritySpritePath with the rarity behind it
    Widget* nameText = nullptr;
    Widget* introduceText = nullptr;
    Widget* rarityText = nullptr;
    std::string raritySpritePath = "Panels/slot_";
    TipsPosition tipsPosition = TipsPosition::Up;
    TipsAlign tipsAlign = TipsAlign::LeftMiddle;
};
void SetGameUIItem(int type, const std::string& config, const GameItemWidgets& widgets);

std::string GetGameItemTypeName(int type, const std::string& config);  // "武器"
std::string GetGoldNameNum(const GoldConfigRow& goldRow);              // "金币*60", coloured

}  // namespace UIUtils

}  // namespace vobrk
