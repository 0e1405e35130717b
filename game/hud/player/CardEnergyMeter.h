#pragma once
#include <vector>

#include "engine/ui/Slider.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

class EquipmentManager;
class PropertyHolder;
struct CardConfigRow;

// The energy that the player collects. Each step of it is enough for one more card of the deck.
class CardEnergyMeter : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;
    static constexpr int DeckSize = 15;

    struct Reading {
        int ready = 0;  // cards that can be activated now; below 0 when more are active than it is enough for
        int have = 0, need = 0;  // on the way to the next one; 0 needed: there is none
        bool isFull = false;     // no further card
    };
    static Reading Read(int energy, int activeCards, const std::vector<int>& steps);

protected:
    void Awake() override;

private:
    EL(Box, powerObj);
    EL(Slider, powerslider);
    EL(Label, powertext);
    EL(Label, readyText);
    EL(Image, powerlightImg);

    void Update() override;
    void OnEnergyChange(PropertyHolder* holder, bool isGain);
    void ShowSoon(LifeRef<PropertyHolder> changed, bool isNews);
    void Show(const Reading& reading);
    void ShowTaken();
    void Activate(const PropertyHolder& holder, bool isNews);

    int ready = 0, activeCards = 0;
    bool isTaught = false;     // in the prologue: its lesson opens the panel the first time
    std::string showCardName;  // the last one that was announced
};

}  // namespace vobrk
