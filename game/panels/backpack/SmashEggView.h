#pragma once
#include "game/panels/factors/Factors.h"
#include "game/panels/kit/PriceButton.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// A board of eggs. A player who smashes one gets a factor, which the server draws. From time to time one egg
// is free, the others cost money. When all are broken, there are new ones.
class SmashEggView : public BaseSubPanel {
public:
    struct Egg : Elements {
        EL(Image, icon);
        EL(Image, smash);  // what is left of it
        EL(Image, hammer);
        Group<PriceButton> BuyBtn{*this, "BuyBtn"};
        Group<FactorFace> factor{*this, "factor"};
        EL(Label, Get);

        void SetIntact(int price);
        void SetBroken(int factorId, float fadeSeconds = 0);
        void BeginBrokenEgg();  // the animation of its breaking

    private:
        void Show(bool isBroken);
    };

    EL(Button, rulebtn);
    EL(Label, nextfree);
    EL(Label, timetext);
    Numbered<Egg> EggArray{*this, "egg", 8};

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { OnShow(); }

private:
    void OnSmashEgg(const S2C_Smashegg& reply);
    void OnFactorData(const S2C_FactorData& reply);
    void CountDown();
    void UpdaTime();
    C2S_FactorData Smash(int index);
    void HideBuyButtons();

    int price = 0;
    int64_t timeleft = 0;  // seconds until the next free egg
};

}  // namespace vobrk
