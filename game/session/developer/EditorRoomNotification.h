#pragma once
#include <vector>

#include "engine/ui/MyDropdown.h"
#include "game/run/RoomState.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// What else developers can set up in their room: card packages and factors.
class EditorRoomNotification : public BaseUIPanel {
public:
    EL(Button, closeBtn);
    EL(Button, chooseRandomCardPackageBtn);
    EL(Toggle, useBaseSettingCardPackageToggle);
    EL(Button, chooseBaseCardPackageBtn);
    EL(Toggle, useBaseSettingCardPackageRandomToggle);
    EL(MyDropdown, cardTypeRandomTypeDropdown);
    EL(Toggle, useBaseSettingRandomCardPackageNumToggle);
    EL(MyDropdown, randomCardPackageNumDropdown);
    EL(Button, chooseNewCardPackageBtn);
    EL(Button, lightFactorEditorBtn);
    EL(Button, darkFactorEditorBtn);

    std::vector<int> GetLightFactor() const;
    std::vector<int> GetDarkFactor() const;

protected:
    void Awake() override;
    void OnShow() override;

private:
    using Choice = std::vector<int>;  // positions in the lists shown

    void BindCardPackages();
    void UpdateView();
    void ChooseNewCardPackage();
    static void ChooseFactors(int type, Choice& chosen);
    void SetBaseCardPackage(bool isOn);
    void SetNumber(EditorCustomSetting setting, MyDropdown& dropdown, bool isOn, int offset);

    Choice randomSelectList, baseSelectList, newCardPackageSelectList, lightFactorSelectList,
        darkFactorSelectList;
};

}  // namespace vobrk
