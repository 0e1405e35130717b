#pragma once
#include "engine/ui/MyDropdown.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// The developers' login: with which account, into which scene, and how battles are computed.
class UIEditorLogin : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;
    EL(MyDropdown, nextSceneDropdown);
    EL(Label, versionText);
    EL(Button, visitorLoginBtn);
    EL(Button, emailLoginBtn);
    EL(Button, autoLoginBtn);
    EL(Toggle, isLockvaneMultiThreadToggle);
    EL(Toggle, isSingleMode);
    EL(Button, mySDKBtn);

protected:
    void Awake() override;
};

}  // namespace vobrk
