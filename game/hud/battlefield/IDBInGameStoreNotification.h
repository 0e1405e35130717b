#pragma once
#include "engine/ui/MyDropdown.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

class BaseCard;
class PropertyHolder;
struct CardConfigRow;
struct IDBStoreData;
struct ShopRefreshableConfigRow;

// The battlefield's store: three cards on offer, and the player's own, which can be improved there. The panel
// only asks: the simulation answers by events. A run played alone waits meanwhile.
class IDBInGameStoreNotification : public BaseUIPanel {
public:
    struct StoreItem : Elements {
        EL(Image, rarityImage);
        EL(Image, icon);
        EL(Label, nameText);
        EL(Label, introductionText);
        EL(Box, priceGroup);
        EL(Label, priceText);
        EL(Image, selectImage);
        EL(Image, purchasedImage);
        EL(Button, itemBtn);

        void ShowCard(const std::string& card);
    };
    struct BagItem : Elements {
        EL(Image, rarityImage);
        EL(Image, icon);
        EL(Image, selectImage);
    };
    struct Chance : Elements {
        EL(Image, ChanceImg);
        EL(Label, ChanceText);
    };
    EL(Button, closeBtn);
    Numbered<Button> pageBtn{*this, "pageBtn", 2};
    Numbered<Box> page{*this, "page", 2};
    EL(Label, moneyText);
    // the store
    Numbered<StoreItem> storeItem{*this, "storeItem", 3};
    Rows<Chance> chance{*this, "chance"};
    EL(Button, refreshBtn);
    EL(Label, refreshCostText);
    // what can be tempered
    Group<StoreItem> upgradeItem1{*this, "upgradeItem1"}, upgradeItem2{*this, "upgradeItem2"},
        upgradeItemMaxLevel{*this, "upgradeItemMaxLevel"};
    EL(Image, upgradeArrow);
    EL(Label, chanceText);
    // the bag
    EL(MyDropdown, rarityDropdown);
    Rows<BagItem> bagItem{*this, "bagItem"};
    // what is chosen
    EL(Label, selectedNameText);
    EL(Button, actionBtn);
    EL(Label, actionText);
    EL(Label, actionCostText);

    void ShowWithParams(PropertyHolder* player, int newPage, const std::string& shopID);

protected:
    void Awake() override;
    void OnShow() override;
    void Update() override;
    void OnHide() override;

private:
    enum Page { Store, Tempering };

    void FillRarities();
    void OnClickPage(int newPage);
    const IDBStoreData* StoreData() const;
    void RefreshChances();
    void RefreshStoreView();
    void RefreshBagView();
    void ExplainWhileHeld(const BagItem& item, const CardConfigRow* card);
    void FilterCard();
    void RefreshUpgradeView();
    void ShowAction(const std::string& name, int rarity, const char* action, int cost);
    void HideAction();
    void OnClickStoreItem(int index);
    void OnClickBagItem(int index);
    void OnAction();
    int PlaceInPack(const BaseCard* card) const;  // -1: it is gone

    Ref<PropertyHolder> holder;
    const ShopRefreshableConfigRow* shopRow = nullptr;
    int currentPage = -1;
    int selectedStoreItem = -1;
    int holds = 0;                                     // begun and ended
    std::vector<std::shared_ptr<const BaseCard>> bag;  // that can be tempered
    std::shared_ptr<const BaseCard> selectedCard;
};

}  // namespace vobrk
