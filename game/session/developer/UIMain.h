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
    EL(MyDropdown, gameTypeDropdown);

protected:
    void Awake() override;
    void OnShow() override;

private:
    void OnCreateRoomBtnClick();
    void JoinOrCreateRoom();
};

}  // namespace vobrk
