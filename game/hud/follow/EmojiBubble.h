#pragma once
#include "engine/ui/Elements.h"

namespace vobrk {

// An emoji beside the player who sent it: small and in a bubble. Big emojis have no bubble if there is room
// for them.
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
