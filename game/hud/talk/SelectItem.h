#pragma once
#include "engine/ui/Elements.h"
#include "game/battle/Talk.h"

namespace vobrk {

// One of the things to choose from in a talk, with what it costs.
class SelectItem : public Elements {
public:
    void SetData(const SelectItemData& data, size_t index);  // hidden when there are fewer
    void Select(bool isThis);                                // one has been chosen

private:
    EL(Image, textBgImage);
    EL(Image, lightObj);
    EL(Label, text);
    EL(Image, costImage);
    EL(Label, costNumText);
    EL(Label, reduceNumText);
    EL(Label, reducePercentText);

    void ShowCost(const SelectItemData& data, size_t index);
};

}  // namespace vobrk
