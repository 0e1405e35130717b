#pragma once
#include "engine/ui/Elements.h"

namespace vobrk {

// An emoji beside whoever sent it: a small one in a bubble, a big one without where there is room for it.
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
