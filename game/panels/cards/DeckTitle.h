#pragma once
#include "engine/ui/Elements.h"
#include "engine/ui/Tween.h"
#include "game/panels/cards/Decks.h"
#include "game/protocol/messages/CardMessages.h"

namespace vobrk {

// The bar of a deck: its name, and the type that most of its cards have.
struct DeckTitle : Elements {
    EL(Image, selectImg);  // marks the deck that is in use
    EL(Image, pageTypeImage);
    EL(Label, nameText);
    EL(Box, isWearTextObj);

    void UpdateView(const NewCardPageData& deck, int place, const Decks::Cards& cards);

    // Moves it between its own place and another one, which is measured from the middle of the panel.
    void FlyFrom(Vector2 place, std::function<void()> then);
    void FlyTo(Vector2 place, std::function<void()> then);
    void Land();  // puts it at its own place at once

private:
    void Fly(Vector2 place, bool isAway, std::function<void()> then);
    TweenPtr flight;
};

}  // namespace vobrk
