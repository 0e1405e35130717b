#pragma once
#include <optional>
#include <string>

#include "engine/ui/Elements.h"

namespace vobrk {

// The picture and the amount in the middle of buttons that sell something. It is red where there is too
// little.
// In PriceButton.cpp.
struct PriceFace : Elements {
    EL(Image, costImage);
    EL(Label, costNumText);

protected:
    void ShowPrice(std::string_view icon, const std::string& words);  // no icon: the words alone
    void ShowEnough(bool isEnough);

    std::optional<Color> plain;  // of enough, as the layout has it
};

}  // namespace vobrk
