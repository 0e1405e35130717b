#pragma once
#include "engine/ui/Slider.h"
#include "game/panels/cards/NewCardPackageEditorSubPanel.h"
#include "game/ui/goods/UIGoodsItem.h"

namespace vobrk {

// Everything about one card: what each star does, its pieces, and the combos that it is part of. Players can
// go on to the next card of the list from which it was opened, and add the card to the deck that they are
// editing.
class NewCardBoxNotification : public BaseUIPanel {
public:
    struct ComboCardBtn : Elements {
        EL(Image, cardsp);
        EL(Image, frame);
        EL(Box, darkObj);  // not all of its cards are owned
    };
    struct Combinationcard : CardFace {
        EL(Box, darkObj);
    };
    struct Star : Elements {
        EL(Image, light);
    };
    EL(Button, closeBtn);
    Group<CardFace> face{*this, "face"};
    EL(Image, Cardeffect);
    EL(Box, cardlock);
    EL(Button, lastCardBtn);
    EL(Button, nextCardBtn);

    Rows<Star> starlevel{*this, "starlevel"};
    EL(Button, starBtn);
    EL(Label, starTitle);
    EL(Label, cardresult);
    EL(Label, bonusText);

    EL(Label, rubbing);
    Rows<ComboCardBtn> combobtn{*this, "combobtn"};
    EL(Box, comboObj);
    EL(Label, cardexplain);
    Rows<Combinationcard> combinationcard{*this, "combinationcard"};
    EL(Label, rubbingresult);

    EL(Box, chip);  // its pieces
    Group<UIGoodsItem> cardfragment{*this, "cardfragment"};
    EL(Label, cardchip);
    EL(Slider, fragmentslider);
    EL(Label, fragmenttext);
    EL(Label, fullscaletext);
    EL(Button, upgrade);
    EL(Image, risingstar);
    EL(Image, tableInscription);  // shown for a moment after it got a star

    EL(Button, addCardBtn);
    EL(Button, removeCardBtn);
    EL(Label, curCountText);

    void ShowWithParams(std::string card, int index);
    void ShowWithParams(std::string card, int index, Decks::Cards cardList);

    // For lessons.
    SceneObject* GuideGetAddCardBtn() { return addCardBtn.Object(); }
    void GuideClickAddCardBtn() { OnClickAddBtn(); }

protected:
    void Awake() override;

private:
    void Init();
    void SetStarLevel();
    void SetCardSlider();
    void UpdateCardCombin(const CardComboConfigRow& row);
    void UpdateCardBtnActive();
    void OnNewPackageAllPanelUpdate();
    void OnClickUpGradeBtn();
    void OnClickAddBtn();
    void OnClickRemoveBtn();
    void TellOfDeck(const char* news);
    void GoBy(int way);

    std::string CardID;
    Decks::Cards CurCardList;
    int CurIndex = 0;
    int clickIndex = 0;  // the chosen number of stars
    int seenLevel = -1;
    Decks::Combos rows;
    Awaited raising;
};

}  // namespace vobrk
