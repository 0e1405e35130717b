#pragma once
#include "engine/ui/Elements.h"

namespace vobrk {

// What the room has written last, for a moment.
class ChatLines : public Elements {
public:
    void Update();

private:
    Numbered<Label> chatText{*this, "chatText", 4};
    int hiding = 0;  // a timer
};

}  // namespace vobrk
