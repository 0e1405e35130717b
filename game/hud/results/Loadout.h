#pragma once
#include "engine/ui/Elements.h"

namespace vobrk {

class EquipmentManager;
struct GameItem;

// What the player had in the run: the cards of the deck, of which those that were never activated are pale,
// the cards found on the way, weapons, and the pet with its sigils. Held down, each tells what it is.
class Loadout : public Elements {
public:
    void Show(const EquipmentManager& pack);

private:
    struct Item : Elements {
        EL(Image, frame);
        EL(Image, icon);
        void Show(const GameItem& item);
    };
    EL(Box, deckObj);
    Rows<Item> cardItem{*this, "cardItem"};
    EL(Label, noCardsText);
    Rows<Item> bagItem{*this, "bagItem"};
    Rows<Item> gearItem{*this, "gearItem"};
};

}  // namespace vobrk
