#pragma once
#include "engine/ui/RecyclingRows.h"
#include "engine/ui/Slider.h"
#include "game/account/PlayerNewCardPackageData.h"
#include "game/panels/cards/NewCardPackageEditorSubPanel.h"
#include "game/panels/cards/ScrollPanel.h"
#include "game/panels/kit/FilterRows.h"
#include "game/ui/UIDragItem.h"

namespace vobrk {

// The collection of cards, and beside it the decks that are made from it. While a deck is edited, players
// drag cards into it.
class NewCardPackageNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;

    struct CardItem : CardFace {
        EL(Label, cardexplan);
        EL(Image, cardeffect);  // behind the rarest
        EL(Box, lockobj);
        EL(Image, hook);        // it is in the deck
        EL(Image, risingstar);  // it can get a star
        EL(UIDragItem, cardbg);
    };
    // A line of the list: the title of a type, or some of its cards.
    struct CardItemGroup : Elements {
        EL(Box, CardType);
        EL(Image, typeImg);
        EL(Label, typeNameTxt);
        Rows<CardItem> card{*this, "card"};
    };
    EL(Button, closeBtn);
    EL(Button, combinationbtn);
    EL(Slider, collectionslider);
    EL(Label, collectiontext);
    EL(Slider, starslider);
    EL(Label, startext);
    EL(Button, sortBtn);
    RecyclingRows<CardItemGroup> cardScrollRect{*this, "cardScrollRect", "CardItemGroup"};
    EL(Box, noneObj);
    EL(Button, oneStartBtn);
    SubPanel<ScrollPanel> myPageObj{*this, "myPageObj"};
    SubPanel<NewCardPackageEditorSubPanel> editorModeObj{*this, "editorModeObj"};
    EL(Box, maskWhenDragObj);
    Group<CardFace> carried{*this, "carried"};
    SubPanel<FilterRows> selectCardObj{*this, "selectCardObj"};

    void UpdateView();

protected:
    void Awake() override;
    void OnShow() override;
    void OnHide() override;

private:
    struct Line {
        int type;
        Decks::Cards cards;  // empty: the type's title
    };
    bool IsEditing() const { return editorIndex >= 0; }
    void Edit(int deck);
    void EndEdit();
    void GetCardcollection();
    void OnOneStartBtnClick();

    // Filters; in CardFilters.cpp.
    void SetFilters();
    void OnSortBtnClick();
    void OnResetBtnClick();
    PlayerNewCardPackageData::Wanted Wanted();

    // The list
    void UpdateCardScrollView(bool isAnother = false);  // `isAnother`: from its start
    Decks::Cards ShownCards();
    void Fill(CardItemGroup& item, const Line& line);
    void Fill(CardItem& item, const std::string& card);

    // Dragging
    void OnBeginDrag(const std::string& card);
    void OnDrag(Vector2 place);
    void StopDragging();

    int editorIndex = -1;  // the deck that is edited; -1: none
    int curHaveIndex = 1;  // whether owned and missing cards are listed, while no deck is edited
    Decks::Cards curCardList;
    std::string dragged;
    bool isOld = false;  // the list has changed while a card of it was dragged
    Awaited raising;
};

}  // namespace vobrk
