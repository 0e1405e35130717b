#pragma once
#include <vector>

#include "engine/ui/ScrollRect.h"
#include "game/config/GoodsType.h"
#include "game/panels/kit/Ware.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/ui/SubPanel.h"
#include "game/ui/Tabs.h"

namespace vobrk {

// Sells looks for crystals, with a tab for each kind and, for skins, a tab for each hero. A page of the gift
// packs' panel.
class ExplicitSubPanel : public BaseSubPanel {
public:
    enum Kind { Skin, Ark, ShipSpirit, ShipLamp, Emoji };

    struct Tab : Elements {};
    struct GiftItemType4 : Ware {
        EL(Label, discountText);
        EL(Button, previewBtn);  // lets the hero walk through the town in it
    };
    Rows<Tab> kindTab{*this, "kindTab"};
    Rows<Tab> heroTab{*this, "heroTab"};
    Rows<GiftItemType4> item{*this, "item"};
    EL(ScrollRect, scrollRect);
    EL(Label, noneText);

    void OnClickBtn(int kind, const std::string& hero = "");  // shows a kind; for skins only this hero's
    void OpenTab(int newKind, int hero) override;             // the hero's place in characterNameIndexDic

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { ShowLooks(); }

private:
    struct Look {
        int type;
        std::string config;  // a key of its kind's table
        Reward shown;
        std::string name{};  // empty: the name of `shown`
        int moneyType, price;
        std::string discount;
        bool isOwned = false;
    };
    template <class Table>
    static std::vector<Look> LooksIn(GoodsType type);
    static std::vector<Look> LooksOf(int kind, const std::string& hero);

    void ShowHeroes();
    void ShowLooks();
    void Preview(const std::string& skin);

    int kind = Skin;
    std::vector<std::string> heroes;  // those with skins for sale
    Tabs kindTabs, heroTabs;
    Awaited exchange;
};

}  // namespace vobrk
