#pragma once
#include "game/panels/draws/DrawButton.h"
#include "game/panels/draws/SummonOpening.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

// Reveals the cards of a draw or of a pool's gift. A tap shows all of them at once.
class SummonCardpoolNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;
    enum State { Gift, Draw, Guide = 10 };

    EL(Button, blankBtn);  // over everything, until all cards are there
    Group<SummonOpening> neweffect{*this, "neweffect"};
    EL(Box, luckdraw);
    Numbered<DrawnCard> rewardcard{*this, "rewardcard", 10};
    Group<DrawnCard> singlereward{*this, "singlereward"};
    EL(Label, distillat);  // how much essence came with the cards
    EL(Button, luckdrawdetermine);
    Group<DrawButton> randomBtn{*this, "randomBtn"};
    EL(Label, randomText);  // on it
    EL(Box, cardpool);
    Group<DrawnCard> openboxreward{*this, "openboxreward"};
    EL(Label, openboxtype);
    EL(Label, openboxcardname);

    // `newPieces` has an entry for each card: the pieces that came instead, or none if the card itself came.
    // `newEssence` has the essence for each card, and then the sum.
    void ShowWithParams(std::vector<std::string> newCards, std::vector<MaterialData> newPieces,
                        std::vector<MaterialData> newEssence, int newState, std::string newPool);
    void ShowWithParams(std::vector<std::string> newCards);  // looks like a draw, for lessons

protected:
    void Awake() override;
    void OnShow() override;
    void OnHide() override;

private:
    void Update() override;
    MaterialData PiecesAt(size_t place) const;
    bool IsNew(const std::string& card) const;
    DrawnCard& Slot(size_t place);
    size_t SlotCount() const;

    void ShowDrawcard();
    void FallFrom(float begin, bool isRare);
    void ShowButtons();
    void ShowGiftName();
    void Skip();

    std::vector<std::string> cards;
    std::vector<MaterialData> pieces, essence;
    int state = Guide;
    std::string pool;
    bool isLaidOut = false;
    double completeSince = 0;  // of World::Time().unscaledTime
    TweenPtr buttons;          // shows the buttons after the last card
};

}  // namespace vobrk
