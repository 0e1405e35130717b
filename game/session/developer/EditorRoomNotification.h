#pragma once
#include <string>
#include <vector>

#include "engine/ui/MyDropdown.h"
#include "game/run/RoomState.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// What else developers can set up in their room: card packages, factors and computer players.
class EditorRoomNotification : public BaseUIPanel {
public:
    struct ComputerPlayer : Elements {
        EL(MyDropdown, Dropdown);  // its behaviour tree
    };
    EL(Button, closeBtn);
    EL(Button, chooseRandomCardPackageBtn);
    EL(Toggle, useBaseSettingCardPackageToggle);
    EL(Button, chooseBaseCardPackageBtn);
    EL(Toggle, useBaseSettingCardPackageRandomToggle);
    EL(MyDropdown, cardTypeRandomTypeDropdown);
    EL(Toggle, useBaseSettingRandomCardPackageNumToggle);
    EL(MyDropdown, randomCardPackageNumDropdown);
    Numbered<ComputerPlayer> AISelect{*this, "AISelect", 3};
    EL(Button, addAIBtn);
    EL(Button, chooseNewCardPackageBtn);
    EL(Button, lightFactorEditorBtn);
    EL(Button, darkFactorEditorBtn);
    EL(Button, lightFactorBtn);  // of the player's own

    std::vector<int> GetLightFactor() const;
    std::vector<int> GetDarkFactor() const;

protected:
    void Awake() override;
    void OnShow() override;
    void OnHide() override;

private:
    using Choice = std::vector<int>;  // positions in the lists shown

    void BindCardPackages();
    void UpdateView();
    void OnAddAIBtnClick();
    void ChooseNewCardPackage();
    static void ChooseFactors(int type, Choice& chosen);
    void SetBaseCardPackage(bool isOn);
    void SetNumber(EditorCustomSetting setting, MyDropdown& dropdown, bool isOn, int offset);

    Choice randomSelectList, baseSelectList, newCardPackageSelectList, lightFactorSelectList,
        darkFactorSelectList;
    std::vector<std::string> aiList;
};

}  // namespace vobrk
