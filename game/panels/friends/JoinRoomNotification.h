#pragma once
#include "engine/base/Kept.h"
#include "engine/ui/InputField.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Here a player types the code of a friend's room to join it, or copies the code of the own room to pass it
// on.
class JoinRoomNotification : public BaseUIPanel {
public:
    EL(Box, upObj);
    EL(Label, roomcode);
    EL(Button, copyBtn);
    EL(InputField, inputText);
    EL(Button, searchroomBtn);
    EL(Button, closeBtn);

    void ShowWithParams(std::string roomid);  // empty outside rooms

    // Is called with every text that is typed as a code. Developers' builds set it.
    static inline Kept<std::function<void(const std::string& text)>> onTyped{Lifetime::Process};

protected:
    void Awake() override;
    void OnShow() override;

private:
    void CheckMultiplayerOnlineCode();
    void OnsearchroomClick();
    void OnCopyClick();

    std::string RoomID;
};

}  // namespace vobrk
