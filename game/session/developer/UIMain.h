#pragma once
#include "engine/ui/InputField.h"
#include "engine/ui/MyDropdown.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// The developers' menu: into a room of any name and mode, or back into the last one.
class UIMain : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;
    EL(Button, createRoomBtn);
    EL(InputField, roomInputField);
    EL(Button, reconnectRoomBtn);
    EL(Button, clearAllReplayBtn);
    EL(Button, loadSingleRecrodBtn);
    EL(Button, disconnectBtn);
    EL(Button, consoleBtn);
    EL(Button, characterBtn);
    EL(Button, newCardPackageBtn);
    EL(Button, showShopBtn);
    EL(Button, showcardpool);
    EL(Button, showfactorbackpack);
    EL(Button, showzhanlin);
    EL(Button, showPetBtn);
    EL(Button, showWeeklyActivityBtn);
    EL(MyDropdown, gameTypeDropdown);

protected:
    void Awake() override;
    void OnShow() override;

private:
    void BindShortcuts();
    void OnCreateRoomBtnClick();
    void JoinOrCreateRoom();
};

}  // namespace vobrk
