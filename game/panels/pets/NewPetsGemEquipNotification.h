#pragma once
#include "engine/ui/MyDropdown.h"
#include "game/panels/kit/Awaited.h"
#include "game/protocol/messages/PetMessages.h"
#include "game/protocol/records/MyPetData.h"
#include "game/ui/BaseUIPanel.h"
#include "game/ui/UIDragItem.h"

namespace vobrk {

// The account's sigils. Players drag them into a pet's slots and back, or make a better one of three equal
// ones.
class NewPetsGemEquipNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;
    enum Mode { Equip, Craft };
    static constexpr int slots = 5, ingredients = 3;

    struct Tab : Elements {
        EL(Image, IconImg);
        EL(Label, TabText);
    };
    struct Slot : Elements {
        EL(Image, lightImg);  // a sigil can be dropped here
        EL(Image, bgImg);
        EL(Image, stateImg);  // locked or empty
        EL(UIDragItem, iconImg);
        EL(Image, nameBg);
        EL(Label, NameTxt);  // the kind of sigil that fits
        EL(Label, TitleTxt);
        EL(Label, IntroTxt);
    };
    struct Item : Elements {
        EL(Image, bgImg);
        EL(Image, stillImg);  // stays visible while iconImg is dragged
        EL(UIDragItem, iconImg);
        EL(Label, numTxt);
        EL(Image, lightImg);  // this sigil is chosen
        int sigil = 0;
    };
    Numbered<Tab> tabBtn{*this, "TabBtn", 2};
    EL(Button, collectBtn);
    EL(MyDropdown, dropdown);
    EL(Image, down);
    Rows<Item> item{*this, "Item"};  // not recycled: a finger may hold one while the list changes
    EL(Label, noneText);

    EL(Box, topObj);  // the chosen sigil
    EL(Image, showIconImg);
    EL(Label, showNameTxt);
    EL(Image, jewelRariety);
    EL(Label, kindTxt);
    EL(Label, showIntroTxt);

    EL(Box, equipObj);
    EL(Image, petImg);
    Numbered<Slot> slot{*this, "Slot", slots};
    EL(Image, lightImg);  // a worn one can be dropped here

    EL(Box, craftObj);
    Numbered<Image> ingredient{*this, "CraftIcon", ingredients};
    EL(Image, craftIconImg);
    EL(Box, infoObj);
    EL(Label, craftInfoNameTxt);
    EL(Label, craftInfoIntroTxt);
    EL(Button, craftBtn);
    EL(Button, allCraftBtn);

    void ShowWithParams(MyPetData data);
    void Show() override;
    void OnModeBtnClick(int index);
    // What the next answer is for: 0 the button here, 1 the panel that crafts all.
    void GetClickIndex(int type) { clickIndex = type; }

protected:
    void Awake() override;
    void OnHide() override;
    void UpdateByReconnect() override { ShowAll(); }

private:
    void ShowFromStart();  // lists all kinds, and chooses the first sigil
    void ShowAll();
    void ShowSlots();
    void ShowList();
    void ShowChosen();
    void ShowCrafting();
    void Choose(int sigil);
    std::vector<int> Listed() const;  // depends on the mode and the filter

    // A sigil that is dragged, and the slot it comes from, or -1 for the bag.
    struct Carried {
        int sigil = 0;
        int from = -1;
        bool operator==(const Carried&) const = default;
    };
    // SigilDrags.cpp: dragging
    void LetDrag(UIDragItem& icon, Carried what);
    void OnBeginDrag(Carried what);
    void OnDrag(Carried what, Vector2 place);
    void OnEndDrag(Carried what, Vector2 place);
    void StopDragging();
    bool Takes(int index, int sigil) const;
    int SlotAt(Vector2 place);  // a slot there that the dragged sigil fits; -1: none
    bool IsInBag(Vector2 place) const;
    void LightSlots(int nearest);
    void Move(Carried what, int index);  // -1: into the bag

    void OnCraftBtnClick();
    void OnForgePetSigil(const S2C_ForgePetSigil& reply);
    void OnEquipPetSigil(const S2C_EquipPetSigil& reply);

    std::string shownPet;
    Mode mode = Equip;
    int kind = 0;    // the kind that is listed; 0: all
    int chosen = 0;  // a sigil
    Carried carried;
    int clickIndex = 0;
    Awaited moving, crafting;
};

}  // namespace vobrk
