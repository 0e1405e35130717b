#pragma once
#include "engine/ui/Elements.h"

namespace vobrk {

// A card of the collection: its picture, type, name and stars. Its layout is "^^CardFace.prefab".
//     Rows<CardFace> cardItem{*this, "cardItem"};
struct CardFace : Elements {
    struct Star : Elements {};
    EL(Image, iconImage);
    EL(Image, cardTypeImage);
    EL(Image, collectImage);  // marks a collector's edition
    EL(Label, nameText);
    Rows<Star> star{*this, "star"};

    void SetNewCardPackage(const std::string& cardId, int level = -1);  // -1: as the account has it
};

}  // namespace vobrk
