#pragma once
#include "engine/ui/Elements.h"

namespace vobrk {

// A card that appears over the player for a moment: it has begun to work, or has been put together.
class CardEffect : public Elements {
public:
    void ShowActive(const std::string& cardId);
    void ShowSynthetic(const std::string& cardId);
    void Hide();

private:
    EL(Image, effectImage);
    EL(Image, cardImage);
    EL(Image, frameImage);

    void Show(const std::string& card, const std::string& effect);

    int timer = -1;  // until it goes
};

}  // namespace vobrk
