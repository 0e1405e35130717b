#pragma once
#include "game/panels/cards/DeckTitle.h"
#include "game/panels/kit/Awaited.h"
#include "game/panels/kit/CardFace.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// The editor of a deck. The deck changes only when the player presses "done" and the service agrees.
class NewCardPackageEditorSubPanel : public BaseSubPanel {
public:
    struct CardItem : CardFace {
        EL(Image, fill);  // shown for a moment after the card was added
        EL(Button, cardBtn);
        EL(Button, deleteBtn);
    };
    struct ComboImage : Elements {
        EL(Image, icon);
        TweenPtr blink;
    };
    Group<DeckTitle> titleRect{*this, "titleRect"};
    EL(Box, moveRect);  // everything except the title, which appears first
    EL(Button, cardComboGridRect);
    Rows<ComboImage> combo{*this, "combo"};
    EL(Image, cardComboGridLightImage);  // more combos could be completed
    EL(Image, cardPutInLightImage);      // where cards are dropped
    EL(Label, cardPageNumText);
    Rows<CardItem> cardItem{*this, "cardItem"};
    EL(Label, emptyText);
    EL(Button, finishBtn);
    EL(Button, sortBtn);

    std::function<void()> onChange, onClose;

    void Edit(int newPage, Vector2 from);  // the title flies in from that place
    void UpdateView();

    const Decks::Cards& CardList() const { return cardList; }
    Decks::Combos PossibleCombos() const;         // those that the deck could still complete
    void AddCardList(const Decks::Cards& cards);  // says why if some can't be added
    void Remove(const std::string& card);
    void SetOrder(const Decks::Cards& cards);  // ignored if they are other cards

    // While a card of the collection is dragged over the panel, and when it is dropped.
    bool UpdateCardPutInLightImage(Vector2 place);
    void OnNewCardPackageCardItemEndDrag(Vector2 place, const std::string& card);

protected:
    void Awake() override;
    void OnHide() override;

private:
    void UpdateCardComboGrid();
    void OnCardComboGridRectClick();
    void OnFinishBtnClick();
    void Close();
    bool IsFull() const;

    int page = 0;
    Decks::Cards cardList;
    Decks::Cards sent;  // the cards last sent, or those when editing began
    std::string newest;
    Awaited saving;
};

}  // namespace vobrk
