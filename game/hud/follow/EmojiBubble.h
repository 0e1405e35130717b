#pragma once
#include "engine/ui/Elements.h"

namespace vobrk {

// An emoji beside the player who sent it. It is small and in a bubble, or big and without one if there is
// room for that.
class EmojiBubble : public Elements {
public:
    void Show(const std::string& emoji, bool hasRoom);  // a key of PlayerEmojiConfig
    void Hide();

private:
    EL(Image, emojiImage);
    EL(Box, bigEmojiPos);

    void ReturnBigEmoji();

    Ref<SceneObject> bigEmoji;
};

}  // namespace vobrk
