#pragma once
#include "engine/ui/Slider.h"
#include "game/config/Astrolabe.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// While a finger holds the button, fragments flow into a plate of the astrolabe until it is full. That opens
// a slot for a light factor, and the next press fills the next plate. When all plates are full, fragments
// fill the chest in the middle, which can be opened again and again.
class AstrolabeView : public BaseSubPanel {
public:
    struct StarPlate : Elements {
        EL(Image, close);
        EL(Image, open);
        EL(Image, prime);   // fragments flow into it
        EL(Image, broken);  // shown for a moment when it gets full
        EL(Label, Text);    // says that there are no fragments left

        void Show(bool isLit);
    };
    struct CenterBox : Elements {
        EL(Image, door);
        EL(Image, prompt);  // says that it is locked
        EL(Image, primeeffect);
        EL(Label, Text);
        EL(Image, openlight);
        EL(Box, treasure);
        EL(Button, boxbtn);
    };

    Numbered<StarPlate> StarPlateArray{*this, "plate", Astrolabe::plates};
    Group<CenterBox> centerbox{*this, "centerbox"};
    EL(Box, boxdoor);  // hides what the chest holds until it can be filled
    EL(Slider, slider);
    EL(Label, slidertext);
    EL(Label, fragmentnum);
    EL(Button, primebtn);
    EL(Label, prompt);

    std::function<void()> onshake;  // shakes the panel around it

protected:
    void Awake() override;
    void OnShow() override;
    void OnHide() override { isPressed = PrimeFull = false; }
    void UpdateByReconnect() override { OnShow(); }

private:
    void Update() override;
    void OnAstrolabeData(const S2C_AstrolabeData& reply);
    void OnOpenBox(const S2C_OpenBox& reply);

    void OnPrimeBtnDown();
    void OnPrimeBtnUp();
    void Pour(int most);
    void EndPress();
    void ShowPrime(bool isPriming, bool isShort);

    bool IsCenterOpen() const { return Level >= StarPlateArray.Count(); }
    bool IsTargetFull() const { return curPrimeNum >= needfactorfragment; }
    void UpdateStarPlate();
    void UpdateNumbers();
    void BreakPlate(int index);
    void OpenRightBox();
    void OpenCenterBox();

    int Level = 0;               // how many plates are lit; the next one is the target, or else the chest
    int needfactorfragment = 0;  // of the target in all; 0 until the server has answered
    int finallyPrimeNum = 0;     // fragments in the target that the server knows of
    int curPrimeNum = 0;         // the same with those of this press
    int curFactorNum = 0;        // fragments that the player still has
    bool isPressed = false;
    double pressedTime = 0, repeat = 0;
    bool PrimeFull = false;  // the finger that filled the target is still down
};

}  // namespace vobrk
