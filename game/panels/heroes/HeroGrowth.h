#pragma once
#include "engine/ui/Elements.h"
#include "game/panels/kit/Awaited.h"
#include "game/panels/kit/PriceButton.h"
#include "game/protocol/records/MyRoleData.h"

namespace vobrk {

// The growth of a hero: its stars, the card slots and attribute points that stars bring, and its talents.
struct HeroGrowth : Elements {
    struct Attribute : Elements {
        EL(Label, numText);
        EL(Button, tipsBtn);
        EL(Image, nextImage);  // the value with one more point
        EL(Image, baseImage);
        EL(Label, addText);
        EL(Button, addBtn);
    };
    struct CardSlot : Elements {
        EL(Image, lockImage);
        EL(Image, opened);  // shown for a moment when it opens
    };
    Numbered<Attribute> attribute{*this, "AttObj", 5};
    EL(Label, propertyText);
    EL(Label, nextPointsText);  // that the next star brings
    EL(Button, propertyTipsBtn);
    EL(Button, resetPropertyBtn);
    Numbered<Image> star{*this, "Star", 5};
    EL(Button, starTipsBtn);
    EL(Label, cardNumText);
    EL(Button, cardTipsBtn);
    Numbered<CardSlot> cardSlot{*this, "Slot", 12};
    EL(Button, talentPage);  // opens the page of talents
    EL(Image, flowerImg);
    EL(Label, talentNameTxt);
    EL(Label, talentNumTxt);
    EL(Label, talentIntroTxt);
    Group<PriceButton> starLevelUpBtn{*this, "starLevelUpBtn"};
    EL(Image, starLevelUpBtnRed);  // it can be paid

    void Awake();
    void Show(const MyRoleData& role);
    void ShowStar(const MyRoleData& role);  // plays the animation of a new star
    void ShowPoint(int strengthenId);       // the same for a point that was spent

private:
    void ShowNextStar(const MyRoleData& role);
    void ShowAttributes(const MyRoleData& role);
    void ShowTalents(const MyRoleData& role);
    void Add(int index);
    void Reset();

    Awaited adding, resetting;
};

}  // namespace vobrk
