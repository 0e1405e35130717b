#pragma once
#include "game/panels/draws/DrawnCard.h"

namespace vobrk {

// The animation before the cards of a draw. It shows their pack, in a light whose colour tells how rare the
// best card is, and then each rare card that is new, the rarest first.
class SummonOpening : public Elements {
public:
    EL(Box, bg);
    EL(Image, rays);
    EL(Image, glow);
    EL(Image, pack);
    EL(Box, cardMask);      // shows one of these cards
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
