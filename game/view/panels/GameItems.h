#pragma once
#include <functional>
#include <string>

#include "game/ui/UIUtils.h"

namespace vobrk {

struct GoldConfigRow;

// What panels show of a thing in a run. The thing is named by its ItemType and the key of its row. After a
// weapon's key there may be a "^" and the skin that belongs to it.
struct GameItem {
    std::string name, introduction;
    std::string icon;
    int rarity = 0;          // 0 to 4
    std::string rarityName;  // "传说典藏卡牌"
    UIUtils::Tip tip;
};

namespace UIUtils {

GameItem FindGameItem(int type, const std::string& config);

// The widgets that show a thing. A panel may leave some out. Holding the button down shows what the thing is.
struct GameItemWidgets {
    Widget* btn = nullptr;
    Widget* itemImage = nullptr;
    Widget* rarityImage = nullptr;  // gets `raritySpritePath` followed by the rarity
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
