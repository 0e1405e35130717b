#pragma once
#include "game/panels/kit/Awaited.h"
#include "game/panels/kit/FilterRows.h"
#include "game/panels/relics/RelicList.h"
#include "game/ui/PanelClass.h"
#include "game/ui/marks/RedDot.h"

namespace vobrk {

// The account's relics, with a tab for each kind, one for relics with pieces, and one for sets.
class RelicsCollectionNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;

    struct RelicsTab : Elements {
        EL(Image, Icon);
        EL(Label, Text);
        EL(Image, redImg);
    };
    struct PiecesItem : Elements {
        EL(Image, iconImage);
        EL(Label, countText);
        EL(Image, redImg);
    };
    EL(Button, closeBtn);
    EL(Label, collectionProgressText);
    EL(Button, attributeSummaryBtn);
    EL(Button, sortBtn);
    Rows<RelicsTab> relicsTab{*this, "relicsTab"};
    RecyclingRows<RelicsItemGroup> relicList{*this, "relicList", "RelicsItemGroup"};
    RecyclingRows<PiecesItem> piecesList{*this, "piecesList", "PiecesItem"};
    EL(Label, emptyNotice);
    EL(Button, oneKeyStarUpBtn);
    SubPanel<FilterRows> filter{*this, "filter"};

    void UpdateView() { UpdateRelicsScrollView(); }

    // For lessons.
    SceneObject* GetFirstRelicsBtn();
    void GuideCompleteRelics();

protected:
    void Awake() override;
    void OnShow() override;
    void OnHide() override { filter->Hide(); }

private:
    using Ids = std::vector<std::string>;
    static constexpr int pieces = 0, sets = -1;  // tabs that are no kind of relics

    int Tab() const { return tabIds.at(static_cast<size_t>(tabs.Selected())); }
    void MakeTabs();
    void SetFilters();
    void UpdateRelicsScrollView(bool isAnother = false);  // `isAnother`: from its start
    Ids GetRelicsList() const;
    void SortRelicsList(Ids& relics);
    void ShowPieces();
    void ShowRelics(bool isAnother);
    void Fill(RelicsItemGroup& item, const RelicLine& line);
    void OnRelic(const std::string& id);
    void AskToComplete(const std::string& id);
    void Complete(const std::string& id);
    void OnStarUpBtn();

    std::vector<int> tabIds;
    Tabs tabs;
    Ids curRelicsList, canStarUpRelicsList;
    Awaited raising, completing;
    bool isStarringAll = false;
};

}  // namespace vobrk
