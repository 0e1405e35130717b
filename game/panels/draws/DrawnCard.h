#pragma once
#include <optional>

#include "engine/ui/Tween.h"
#include "game/panels/kit/CardFace.h"
#include "game/protocol/messages/BalanceMessages.h"

namespace vobrk {

int RarityOfCard(const std::string& card);

struct DrawnFace : CardFace {
    EL(Label, cardexplan);
    void Show(const std::string& id);
};

// A card of a draw. It falls face down and turns over. If the player already has the card, it then turns into
// pieces. Its layout is "^^DrawnCard.prefab".
//     card.Show(id, pieces, isNew);
//     card.Fall(0.2f);  // after this many seconds
class DrawnCard : public Elements {
public:
    struct Pieces : Elements {
        EL(Image, icon);
        EL(Label, name);
        EL(Label, num);
    };
    EL(Image, effect);  // the light of epic and legendary cards
    EL(Box, turning);
    EL(Image, back);
    Group<DrawnFace> card{*this, "card"};
    Group<Pieces> cardfragment{*this, "cardfragment"};
    EL(Label, newobj);

    void Show(const std::string& id, const MaterialData& newPieces, bool newIsNew);
    void Fall(float delay);
    void Land();  // skips the animation
    void Hide();

private:
    void Turn();  // shows its face
    void ShowPieces();

    std::optional<Vector2> place;
    std::string id;
    MaterialData pieces;
    bool isNew = false;
    TweenPtr fall;
};

}  // namespace vobrk
