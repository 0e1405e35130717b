#pragma once
#include "engine/ui/Elements.h"
#include "engine/ui/Tween.h"
#include "game/hud/results/Medals.h"
#include "game/panels/looks/SweepLight.h"

namespace vobrk {

struct LvPlayerInfo;

std::string PlayerNameOf(const LvPlayerInfo& player);  // as the player's head frame decorates it

// One of those who were there: the hero, the name, the title and what the player is praised for.
struct PartyCard : Elements {
    EL(Image, CharacterImg);
    EL(Label, CharacterText);
    EL(Label, NameText);
    EL(Image, TitleBtn);
    EL(Label, TitleTMP);
    EL(SweepLight, flowLight);
    EL(Image, PNum);
    EL(Image, own);  // marks this player's
    struct Medal : Elements {
        EL(Image, icon);
    };
    Rows<Medal> achievementItem{*this, "achievementItem"};

    void Show(const LvPlayerInfo& player, const std::vector<StatType>& medals);
    TweenPtr OnAnimComplete();  // its entrance

private:
    void ShowSkin(const LvPlayerInfo& player);
    void ShowTitle(const LvPlayerInfo& player);
};

}  // namespace vobrk
