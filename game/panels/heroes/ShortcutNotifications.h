#pragma once
#include "engine/ui/MyDropdown.h"
#include "game/account/Town.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// What presets show of a hero, a deck and a pet.
struct PresetFace : Elements {
    EL(Image, head);
    EL(Label, rolename);
    EL(Label, talentname);
    EL(Image, talenticon);
    EL(Image, cardIcon);
    EL(Label, cardname);
    EL(Image, peticon);
    EL(Label, petname);

    void Show(const PlayerData& preset);
};

// The presets of the account, each put on with one press.
class NewShortcutApplicationNotification : public BaseUIPanel {
public:
    struct Item : Elements {
        EL(Label, number);
        Group<PresetFace> face{*this, "Box"};
        EL(Label, noneText);
        EL(Button, editbtn);
        EL(Button, usebtn);
    };
    EL(Button, closeBtn);
    Rows<Item> item{*this, "item"};

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { UpdateView(); }

private:
    void UpdateView();
    void OnClickUseBtn(const S2C_ShortcutUseData& preset);
};

// Where one of them is put together.
class NewShortcutApplicationInfoNotification : public BaseUIPanel {
public:
    EL(Button, closeBtn);
    EL(Label, number);
    Group<PresetFace> face{*this, "Box"};
    EL(MyDropdown, roleList);
    EL(MyDropdown, cardList);
    EL(MyDropdown, petList);
    EL(Button, saveBtn);

    void ShowWithParams(int index);  // of the preset, from 0

protected:
    void Awake() override;

private:
    struct Role {
        std::string name;
        int page;
    };
    void Offer();
    void ShowChosen();
    void OnClickSaveBtn();
    S2C_ShortcutUseData Chosen() const;

    int curindex = 0;
    std::vector<Role> roles;        // as the lists offer them
    std::vector<std::string> pets;  // the first one is none
};

}  // namespace vobrk
