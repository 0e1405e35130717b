#pragma once
#include "engine/ui/Slider.h"
#include "game/panels/kit/RewardRow.h"

namespace vobrk {

// A bar of progress with a box at each milestone. A press on a box that can't be taken yet shows what is in
// it. Its layout is "^^ChestBar.prefab".
//     Group<ChestBar> chests{*this, "chests"};
//     chests->onClaim = [this](int index) { … };
//     chests->Show(reply.curExp, row->TaskProgress, states, row->TaskProgressBox);
class ChestBar : public Elements {
public:
    struct Chest : Elements {
        Group<UIGoodsItem> goodsItem{*this, "goodsItem"};
        EL(Label, neededText);
    };
    EL(Slider, bar);
    EL(Label, valueText);
    Rows<Chest> chest{*this, "chest"};
    std::function<void(int index)> onClaim;

    // `needed` is sorted; `boxes` are keys of NewTreasureConfig.
    void Show(int value, const std::vector<int>& needed, const std::vector<RewardState>& states,
              const std::vector<int>& boxes);

private:
    void Press(int index, RewardState state, int box) const;
};

}  // namespace vobrk
