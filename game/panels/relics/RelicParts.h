#pragma once
#include <functional>

#include "engine/ui/Slider.h"
#include "game/config/RelicPrices.h"
#include "game/ui/goods/UIGoodsItem.h"

namespace vobrk {

// Five stars, the first ones lit.
struct RelicStars : Elements {
    Numbered<Image> star{*this, "star", 5};
    void Show(int count);
};

// A material that something costs: "12/30". Red if there isn't enough, white or blue if the rest can be
// crafted or chosen.
struct RelicMaterial : Elements {
    enum Look { Short, CanBeMade, Enough };

    Group<UIGoodsItem> goodsItem{*this, "goodsItem"};
    EL(Label, numText);
    void Show(int material, int have, int need, Look look);
};

// A text of the interface.
std::string TextOf(const std::string& name);
// "1K", "2.5M": since a slot has room for few digits.
std::string Abbreviated(int number);
// The names and amounts of all costs, each material once: "萤石120、钻石40".
std::string NamesOf(const RelicPrices::Costs& costs);

// Lets the player choose an amount, with a slider or step by step.
struct RelicAmount : Elements {
    EL(Slider, slider);
    EL(Button, decrease);
    EL(Button, increase);
    EL(Button, maxNum);
    EL(Label, num);
    std::function<int(int wanted)> allow;  // returns how many of them may be chosen
    std::function<void()> onChange;

    void Set(int least, int most, int value);
    int Value() const { return value; }

private:
    void Take(int wanted);
    int value = 0;
    bool isHearing = false;
};

}  // namespace vobrk
