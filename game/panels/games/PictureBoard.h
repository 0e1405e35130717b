#pragma once
#include "engine/ui/Tween.h"
#include "game/core/CardLines.h"
#include "game/panels/kit/RewardRow.h"

namespace vobrk {

// A picture covered by cards, with boxes at the ends of their lines. A card that is turned gets narrow, then
// wide again, and fades. Its layout has the boxes box1, box2, … and one card in a Flow.
struct PictureBoard : Elements {
    struct Card : Elements {
        EL(Image, Mask);
    };

    explicit PictureBoard(const CardLines& lines)
        : box(*this, "box", static_cast<int>(lines.size())),
          count(static_cast<size_t>(lines.side * lines.side)) {}

    EL(Image, pitcurePoolImg);
    Rows<Card> fragmentItem{*this, "fragmentItem"};
    Numbered<UIGoodsItem> box;
    std::function<void(int card)> onPress;  // a card that isn't turned yet was pressed

    void Show(const std::vector<int>& cardStates, const std::vector<int>& boxStates,
              const std::vector<Reward>& prizes);
    // Plays the turning of these cards. Show must have been called before, with the cards already turned.
    void Turn(const std::vector<int>& cards, std::function<void()> onEnd);
    bool IsTurning() const { return turning && !turning->IsDead(); }

private:
    void ShowCard(Card& card, int place, bool isTurned) const;

    const size_t count;
    TweenPtr turning;
};

}  // namespace vobrk
