#pragma once
#include "engine/ui/Elements.h"
#include "engine/ui/Tween.h"
#include "game/panels/looks/SweepLight.h"

namespace vobrk {

struct PlayerTitleConfigRow;

// The title that a player wears. It appears over the head in its own way, and goes after a while.
class PlayerTitle : public Elements {
public:
    void Show(const PlayerTitleConfigRow& title);
    void UpdateTitleInfo(const PlayerTitleConfigRow& title);  // while it is shown, or for the next time
    void Hide();

private:
    EL(Label, titleText);
    EL(SweepLight, flowLight);

    Widget& Badge() const { return *Root()->GetComponent<Widget>(); }

    TweenPtr playerTitleAnim;
};

}  // namespace vobrk
