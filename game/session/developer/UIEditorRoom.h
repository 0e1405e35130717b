#pragma once
#include "engine/ui/InputField.h"
#include "engine/ui/MyDropdown.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

class MyRoleData;

// Where developers set up a room and start it: any scene with any hero and weapons, or a recorded run.
class UIEditorRoom : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;
    EL(Button, enterGameBtn);
    EL(Button, backBtn);
    EL(Label, playerNumText);
    EL(MyDropdown, sceneDropDown);
    EL(MyDropdown, characterDropDown);
    EL(Toggle, recordToggle);
    EL(Toggle, replayToggle);
    EL(MyDropdown, replayDropdown);
    EL(Box, replaySelectObj);
    EL(MyDropdown, characterLevelDropDown);
    EL(MyDropdown, characterSkinDropDown);
    EL(Button, talentBtn);
    EL(Toggle, loadRecordModeToggle);
    EL(MyDropdown, replayLevelDropDown);
    EL(MyDropdown, weaponDropDown);
    EL(MyDropdown, weapon2DropDown);
    EL(Button, moreSettingBtn);
    EL(InputField, sceneNameInputField);  // only scenes whose names contain this

protected:
    void Awake() override;
    void OnShow() override;

private:
    void UpdateView();
    void RefreshSceneNameList();
    void OnCharacterValueChange();
    void ChangeRole(void (*change)(MyRoleData& role, int value), int value);
    void OnTalentBtnClick();
    void OnWeaponValueChanged();
    void OnReplayToggleValueChanged(bool isOn);
    void OnReplayDropdownValueChanged();
    void OnEnterGameBtnClick();
    bool SetReplay();  // false: there is nothing to watch
};

}  // namespace vobrk
