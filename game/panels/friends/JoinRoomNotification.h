#pragma once
#include "engine/base/Kept.h"
#include "engine/ui/InputField.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Into a friend's room by its code; and the code of the room that the player is in, to be passed on.
class JoinRoomNotification : public BaseUIPanel {
public:
    EL(Box, upObj);
    EL(Label, roomcode);
    EL(Button, copyBtn);
    EL(InputField, inputText);
    EL(Button, searchroomBtn);
    EL(Button, closeBtn);

    void ShowWithParams(std::string roomid);  // empty outside rooms

    // Hears all that is typed as a code. Developers' builds fill it.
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
