#pragma once
#include <optional>
#include <string>

#include "engine/ui/Elements.h"

namespace vobrk {

// The currency's picture and the price on buttons that sell something. The price is red if there isn't
// enough. Its code is in PriceButton.cpp.
struct PriceFace : Elements {
    EL(Image, costImage);
    EL(Label, costNumText);

protected:
    void ShowPrice(std::string_view icon, const std::string& words);  // no icon: only the words
    void ShowEnough(bool isEnough);

    std::optional<Color> plain;  // the layout's colour, for a price that can be paid
};

}  // namespace vobrk
