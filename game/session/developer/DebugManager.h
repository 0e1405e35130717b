#pragma once
#include "engine/ui/Elements.h"

namespace vobrk {

// The developers' row of buttons, over all scenes. They show the messages to and from the server, and where
// attacks hit.
class DebugManager : public Component, public Elements {
public:
    static void Open();  // from here on it is there

protected:
    void Awake() override;

private:
    EL(Button, firstBtn);
    EL(Box, more);  // folded away until the first button is pressed
    EL(Button, messagesBtn);
    EL(Button, castsBtn);
    bool isShowingCasts = false;
};

}  // namespace vobrk
