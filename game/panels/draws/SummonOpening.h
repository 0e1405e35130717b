#pragma once
#include "game/panels/draws/DrawnCard.h"

namespace vobrk {

// What is seen before the cards of a draw: their pack in a light that tells how rare the best of them is,
// then each rare card that is new, the rarest first.
class SummonOpening : public Elements {
public:
    EL(Box, bg);
    EL(Image, rays);
    EL(Image, glow);
    EL(Image, pack);
    EL(Box, cardMask);      // with such a card on it
    EL(Image, cardeffect);  // flashes behind the card
    Group<DrawnFace> card{*this, "card"};

    void Play(int rarity, std::vector<std::string> newCards, std::function<void()> onEnd);
    void Stop();

private:
    void ShowPack(int rarity, float time, float end);
    void Present(const std::string& id);
    void ShowZoom(float share);
    void ShowFlash(float share);

    TweenPtr steps;
};

}  // namespace vobrk
