#pragma once
#include "engine/ui/MyDropdown.h"
#include "game/panels/kit/Awaited.h"
#include "game/protocol/messages/PetMessages.h"
#include "game/protocol/records/MyPetData.h"
#include "game/ui/BaseUIPanel.h"
#include "game/ui/UIDragItem.h"

namespace vobrk {

// The sigils of an account. They are dragged into the slots of a pet and back, or three of a kind are made
// into a better one.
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
        EL(Label, NameTxt);  // the kind that it takes
        EL(Label, TitleTxt);
        EL(Label, IntroTxt);
    };
    struct Item : Elements {
        EL(Image, bgImg);
        EL(Image, stillImg);  // stays while the other one is dragged
        EL(UIDragItem, iconImg);
        EL(Label, numTxt);
        EL(Image, lightImg);  // it is the chosen one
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
    // Where the next answer comes from: 0 the button here, 1 the panel that makes all.
    void GetClickIndex(int type) { clickIndex = type; }

protected:
    void Awake() override;
    void OnHide() override;
    void UpdateByReconnect() override { ShowAll(); }

private:
    void ShowFromStart();  // all kinds, and the first one chosen
    void ShowAll();
    void ShowSlots();
    void ShowList();
    void ShowChosen();
    void ShowCrafting();
    void Choose(int sigil);
    std::vector<int> Listed() const;  // as the mode and the filter say

    // What a finger carries, and from where: a slot, or -1 for the bag.
    struct Carried {
        int sigil = 0;
        int from = -1;
        bool operator==(const Carried&) const = default;
    };
    // SigilDrags.cpp: what fingers do with it
    void LetDrag(UIDragItem& icon, Carried what);
    void OnBeginDrag(Carried what);
    void OnDrag(Carried what, Vector2 place);
    void OnEndDrag(Carried what, Vector2 place);
    void StopDragging();
    bool Takes(int index, int sigil) const;
    int SlotAt(Vector2 place);  // of those that take what is carried; -1: none
    bool IsInBag(Vector2 place) const;
    void LightSlots(int nearest);
    void Move(Carried what, int index);  // -1: into the bag

    void OnCraftBtnClick();
    void OnForgePetSigil(const S2C_ForgePetSigil& reply);
    void OnEquipPetSigil(const S2C_EquipPetSigil& reply);

    std::string shownPet;
    Mode mode = Equip;
    int kind = 0;    // shown in the list; 0: all
    int chosen = 0;  // a sigil
    Carried carried;
    int clickIndex = 0;
    Awaited moving, crafting;
};

}  // namespace vobrk
