#pragma once
#include "game/panels/kit/Awaited.h"
#include "game/panels/relics/RelicParts.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// Crafts an upgrade material from others.
class RelicCompose : public BaseSubPanel {
public:
    Numbered<RelicMaterial> materialItem{*this, "materialItem", 2};
    Group<RelicMaterial> combineMaterialItem{*this, "combineMaterialItem"};
    Group<RelicAmount> amount{*this, "amount"};
    EL(Button, combineBtn);
    EL(Button, closeBtn);

    void ShowFor(int material, int missing);

protected:
    void Awake() override;

private:
    void UpdateComposeMaterialGroup();
    int MostThatCanBeMade() const;

    int composeMaterialId = 0;
    Awaited composing;
};

// Lets the player choose which relics' pieces an awakening uses up.
class RelicPiecesChoose : public BaseSubPanel {
public:
    struct PiecesChooseGroupItem : Elements {
        Group<UIGoodsItem> goodsItem{*this, "goodsItem"};
        EL(Label, nameText);
        Group<RelicAmount> amount{*this, "amount"};
        int pieceId = 0;
    };
    Rows<PiecesChooseGroupItem> piecesChooseItem{*this, "piecesChooseItem"};
    EL(Label, NonPiecesTips);
    EL(Label, chosenText);
    EL(Button, chooseBtn);
    EL(Button, closeBtn);
    std::function<void(const RelicPrices::Costs& chosen)> onChoose;

    void ShowFor(const RelicPrices::Costs& pieces, int needed);

protected:
    void Awake() override;

private:
    int Chosen();
    void ShowChosen();

    int maxPiecesChooseNum = 0;
};

}  // namespace vobrk
