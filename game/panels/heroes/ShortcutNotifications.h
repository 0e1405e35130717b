#pragma once
#include "engine/ui/MyDropdown.h"
#include "game/account/Town.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// How a preset shows its hero, deck and pet.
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

// The account's presets. One press uses a preset.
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

// The editor of a preset.
class NewShortcutApplicationInfoNotification : public BaseUIPanel {
public:
    EL(Button, closeBtn);
    EL(Label, number);
    Group<PresetFace> face{*this, "Box"};
    EL(MyDropdown, roleList);
    EL(MyDropdown, cardList);
    EL(MyDropdown, petList);
    EL(Button, saveBtn);

    void ShowWithParams(int index);  // the preset's number, from 0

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
    std::vector<Role> roles;        // in the order of the dropdown lists
    std::vector<std::string> pets;  // the first one is empty: no pet
};

}  // namespace vobrk
