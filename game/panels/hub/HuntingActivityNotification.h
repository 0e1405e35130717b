#pragma once
#include <map>

#include "game/panels/hub/HubEntries.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

struct S2C_Exchange;

// All that is there for a time, and all that waits each day: tabs, what they lead to, and one page beside
// them. A page is made at its first visit; from then on it is shown and hidden.
class HuntingActivityNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;

    struct SecondItem : Elements {
        EL(Image, clickImg);
        EL(Label, nameTxt);
        EL(Button, btn);
        EL(Image, redImg);
        EL(Image, lockImg);
        EL(Image, multImg);
    };
    struct FirstBtnItem : Elements {
        EL(Button, firstBtn);
        EL(Label, nameText);
        EL(Image, redImg);
        Rows<SecondItem> secondBtnItem{*this, "secondBtnItem"};
        std::vector<HubEntry> entries;
    };
    struct Money : Elements {};

    EL(Box, viewContainer);
    EL(Button, closeBtn);
    Rows<FirstBtnItem> firstBtnItem{*this, "firstBtnItem"};
    Rows<Money> money{*this, "money"};
    EL(Button, ruleBtn);
    EL(Label, titleText);

    // A page by its number, -1 for the last one; of the exchanges, page 0, the one at this place.
    void ShowWithParams(int page, int secondPage);
    void ShowMoney(const std::vector<int>& types);

protected:
    void Awake() override;
    void OnShow() override;

private:
    struct Place {
        int tab = HubEntry::Activities, entry = 0;
    };
    void HideViews();
    void BeginDay();
    void ShowTabs();
    void ShowEntries(int tab);
    Place Find(int page, int secondPage);
    Place FirstOpen(int wanted);
    const HubEntry* EntryAt(Place place);
    void Open(Place place);
    static int ViewOf(const HubEntry& entry);  // whose number it has in `views`
    void ShowView(const HubEntry& entry);

    Place chosen;
    int seasonOfCards = 0;                  // as the tabs have it
    std::map<int, Ref<BaseUIPanel>> views;  // by page
};

}  // namespace vobrk
