#pragma once
#include "game/panels/cards/DeckTitle.h"
#include "game/panels/kit/Awaited.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// The account's decks. One of them is open and shows what can be done with it.
class ScrollPanel : public BaseSubPanel {
public:
    struct Scroll : DeckTitle {
        EL(Button, SelectObj);
        EL(Image, LightImg);
        EL(Label, NumText);
        EL(Box, selectbtn);  // unfolds below the open one
        EL(Button, edit);
        EL(Button, see);
        EL(Button, wear);
        EL(Button, rename);
    };
    EL(Box, list);
    Rows<Scroll> scrollbtn{*this, "scrollbtn"};
    Group<DeckTitle> titleItem{*this, "titleItem"};  // flies back from the editor

    std::function<void(int deck)> onEdit;

    void UpdateView();
    void Return();                // from the editor
    Vector2 PlaceOfOpen() const;  // of the open deck's bar, from the middle of the panel

protected:
    void Awake() override;
    void OnHide() override;

private:
    void Fill(Scroll& item, const NewCardPageData& deck, int index);
    void OnClickScrollBtn(int index);
    void OnSeeBtnClick(int index);
    void OnWearBtnClick(int index);
    void OnNameBtnClick(int index);

    int curOpenIndex = -1;  // -1 before the panel is first shown
    Awaited wearing, naming;
};

}  // namespace vobrk
