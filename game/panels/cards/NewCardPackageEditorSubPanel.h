#pragma once
#include "game/panels/cards/DeckTitle.h"
#include "game/panels/kit/Awaited.h"
#include "game/panels/kit/CardFace.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// Where a deck is put together. Nothing changes before the player is done and the service has agreed.
class NewCardPackageEditorSubPanel : public BaseSubPanel {
public:
    struct CardItem : CardFace {
        EL(Image, fill);  // for a moment, when it has come
        EL(Button, cardBtn);
        EL(Button, deleteBtn);
    };
    struct ComboImage : Elements {
        EL(Image, icon);
        TweenPtr blink;
    };
    Group<DeckTitle> titleRect{*this, "titleRect"};
    EL(Box, moveRect);  // all but the title, which comes first
    EL(Button, cardComboGridRect);
    Rows<ComboImage> combo{*this, "combo"};
    EL(Image, cardComboGridLightImage);  // more could be completed
    EL(Image, cardPutInLightImage);      // where cards are dropped
    EL(Label, cardPageNumText);
    Rows<CardItem> cardItem{*this, "cardItem"};
    EL(Label, emptyText);
    EL(Button, finishBtn);
    EL(Button, sortBtn);

    std::function<void()> onChange, onClose;

    void Edit(int newPage, Vector2 from);  // its title comes from there
    void UpdateView();

    const Decks::Cards& CardList() const { return cardList; }
    Decks::Combos PossibleCombos() const;         // that it could still complete
    void AddCardList(const Decks::Cards& cards);  // all of them, or says why not
    void Remove(const std::string& card);
    void SetOrder(const Decks::Cards& cards);  // the same ones

    // A card of the collection is carried over the panel.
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
    Decks::Cards sent;  // or as it was found
    std::string newest;
    Awaited saving;
};

}  // namespace vobrk
