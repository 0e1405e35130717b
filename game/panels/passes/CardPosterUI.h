#pragma once
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// How well a type of cards suits beginners, in up to five stars.
struct CardTypeStars : Elements {
    EL(Box, curTypeStar);  // clips the other stars

    void Show(int type);  // a key of NewCardTypeConfig
};

// An overview of the types of cards, for players who must choose one.
class CardPosterUI : public BaseUIPanel {
public:
    struct Type : Elements {
        EL(Image, iconImg);
        EL(Label, nameText);
        Group<CardTypeStars> stars{*this, "stars"};
    };
    Rows<Type> type{*this, "type"};
    EL(Button, CloseButton);

protected:
    void Awake() override;
};

}  // namespace vobrk
