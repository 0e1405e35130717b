#pragma once
#include "engine/ui/Elements.h"
#include "engine/ui/Tween.h"

namespace vobrk {

// The character in the town's menu, who sometimes says something to the player.
class GuideTalk : public Elements {
public:
    EL(Image, coldImg);
    EL(Image, talkObj);
    EL(Label, contentTxt);

    void SetTalkContent(int index);  // a line of "NewLobbyUITalkContent"
    void Hide();

private:
    TweenPtr talk;
};

}  // namespace vobrk
