#pragma once
#include "engine/ui/Tween.h"
#include "game/panels/kit/RewardRow.h"

namespace vobrk {

// The result of a draw of relics, in pages of ten. The things are turned over one after another, then the
// rare ones shine.
class RelicsDrawResult : public Elements {
public:
    struct DrawGetItem : Elements {
        EL(Image, effect);
        EL(Box, turning);
        EL(Image, back);
        Group<UIGoodsItem> goodsItem{*this, "goodsItem"};
        EL(Label, nameText);
        EL(Label, newObj);
    };
    Rows<DrawGetItem> upperItem{*this, "upperItem"};
    Rows<DrawGetItem> lowerItem{*this, "lowerItem"};
    EL(Button, lastPageBtn);
    EL(Button, nextPageBtn);
    EL(Button, closeResultBtn);

    // Sorts them if they need more than a page, the rarest first. Returns how rare the best one is.
    int Take(std::vector<Reward> newDrawn);
    void Show(std::function<void()> whenReady);  // its first page
    void Skip();                                 // shows the rest of this page at once
    bool IsTurning() const { return steps && !steps->IsDead(); }
    void Stop();

private:
    int PageCount() const;
    void ShowPage(int newPage, float pace);
    void Turn(DrawGetItem& item, const Reward& reward, float delay);
    void ShowFace(DrawGetItem& item, const Reward& reward);
    void Finish();

    std::vector<Reward> drawn;
    int page = 0;
    std::function<void()> onReady;
    std::vector<std::pair<DrawGetItem*, Reward>> shown;
    std::vector<TweenPtr> turns;
    TweenPtr steps;
};

}  // namespace vobrk
