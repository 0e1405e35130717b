#pragma once
#include "engine/ui/Elements.h"

namespace vobrk {

// The last lines of the room's chat, for a moment.
class ChatLines : public Elements {
public:
    void Update();

private:
    Numbered<Label> chatText{*this, "chatText", 4};
    int hiding = 0;  // a timer
};

}  // namespace vobrk
