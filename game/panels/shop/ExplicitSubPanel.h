#pragma once
#include <vector>

#include "engine/ui/ScrollRect.h"
#include "game/config/GoodsType.h"
#include "game/panels/kit/Ware.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/ui/SubPanel.h"
#include "game/ui/Tabs.h"

namespace vobrk {

// Looks for crystals, a tab for each kind, and one more for each hero who has skins: a page among the packs.
class ExplicitSubPanel : public BaseSubPanel {
public:
    enum Kind { Skin, Ark, ShipSpirit, ShipLamp, Emoji };

    struct Tab : Elements {};
    struct GiftItemType4 : Ware {
        EL(Label, discountText);
        EL(Button, previewBtn);  // the hero walks through the town in it
    };
    Rows<Tab> kindTab{*this, "kindTab"};
    Rows<Tab> heroTab{*this, "heroTab"};
    Rows<GiftItemType4> item{*this, "item"};
    EL(ScrollRect, scrollRect);
    EL(Label, noneText);

    void OnClickBtn(int kind, const std::string& hero = "");  // shows a kind; of the skins, this hero's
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
        std::string name{};  // none: that of what is shown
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
    std::vector<std::string> heroes;  // who have skins here
    Tabs kindTabs, heroTabs;
    Awaited exchange;
};

}  // namespace vobrk
