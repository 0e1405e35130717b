#pragma once
#include <string>

#include "engine/ui/Elements.h"
#include "engine/ui/Tween.h"

namespace vobrk {

// The speech bubble of the character that guides the player. It opens, then her text appears letter by
// letter.
class AliceTalkItem : public Elements {
public:
    Element<Label> text{*this, "Text"};
    Element<Image> headImage{*this, "Head"};

    void Show(const std::string& str);
    void Hide(bool instant = false);
    bool isOpen() const { return isShow; }                       // or opening
    bool isShowed() const { return Root()->localScale.x == 1; }  // fully open

private:
    void ScaleTo(float scale);

    TweenPtr textTween, scaleTween;
    bool isShow = false;
};

}  // namespace vobrk
