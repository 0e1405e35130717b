#include "game/account/connection/ResendCountManager.h"
#include "game/account/runs/RunResults.h"
#include "game/ui/PanelClass.h"
#include "game/ui/goods/UIGoodsItem.h"

namespace vobrk {

namespace {

// The last panel of a run: all that the account gets of it. Closing it leads home.
class TrophyNotification : public BaseUIPanel {
protected:
    void Awake() override {
        BaseUIPanel::Awake();
        BackBtn->SetClick([this] { OnCloseBtn(); });
        Every(0.5, [this] { ShowWhetherPending(); });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        const std::vector<UIGoodsItemData> goods = GetItemData();
        noneText->SetActive(goods.empty());
        ItemType.Fill(goods,
                      [](UIGoodsItem& item, const UIGoodsItemData& good, int) { item.InitGoodsItem(good); });
        ShowWhetherPending();
    }

private:
    EL(Button, BackBtn);
    Rows<UIGoodsItem> ItemType{*this, "ItemType"};
    EL(Label, noneText);
    EL(Label, pendingText);  // the server hasn't confirmed it yet

    void ShowWhetherPending() {
        const C2S_Count count = runResults->countProtocol();
        pendingText->SetActive(ResendCountManager::IsResultKept(count.uid, count.roomId));
    }

    // Diamonds that were found as a material stand on their own.
    static std::vector<UIGoodsItemData> GetItemData() {
        enum { Diamond, NewYearMoney, Star, Crystal = 4 };
        std::vector<UIGoodsItemData> goods;
        if (!runResults->isCredited()) return goods;
        const C2S_Count count = runResults->countProtocol();
        auto add = [&](int type, int num) {
            if (num > 0) goods.push_back({.Type = type, .Num = num, .Index = static_cast<int>(goods.size())});
        };
        int found = 0;
        for (const MaterialData& material : count.materialData)
            found += material.id == Diamond ? material.num : 0;
        add(Diamond, count.moneyData.diamond - found);
        add(NewYearMoney, count.moneyData.newYearMoney);
        add(Star, count.moneyData.star);
        add(Crystal, count.moneyData.crystal);
        for (const MaterialData& material : count.materialData) add(material.id, material.num);
        return goods;
    }

    void OnCloseBtn() {
        runResults->leave();
        Hide();
    }
};

const PanelClass<TrophyNotification> registered;

}  // namespace

}  // namespace vobrk
