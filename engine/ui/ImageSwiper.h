#pragma once
#include <optional>

#include "engine/ui/Elements.h"
#include "engine/ui/Tween.h"

namespace vobrk {

// Pictures that follow one another by themselves, without end, in a window as large as one of them. A finger
// moves them too, and marks may tell which one it is. Children are clones of "Item", which has a `postImg`,
// and of "tipNode" with its two looks, `selImg` and `unselImg`. A click goes to the whole: AddClick.
class ImageSwiper : public Widget {
public:
    enum class SwipeDir { BottomToTop = 1, TopToBottom, LeftToRight, RightToLeft };
    ImageSwiper() { catchesPointer = clips = true; }

    std::function<void(int index)> OnSwipe;  // goes to this picture

    void InitItem(const std::vector<std::string>& spritePaths);
    void LocalizeSprite(const std::vector<std::string>& spritePaths);  // the same number of other pictures
    void StartAutoSwiper();  // also after it was hidden; the next picture comes after the usual time
    void ClickTips(int index);
    int CurIndex() const;

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void OnDisable() override { untilNext.reset(); }
    void Arrange() override;

private:
    struct SpriteItem : Elements {
        EL(Image, postImg);
    };
    struct Pictures : Elements {
        Rows<SpriteItem> item{*this, "Item"};
    };
    struct TipNode : Elements {
        EL(Image, selImg);
        EL(Image, unselImg);
    };
    struct Tips : Elements {
        Rows<TipNode> tipNode{*this, "tipNode"};
    };

    void Update() override;
    void MoveTo(int newShown);
    bool IsVertical() const { return swipeDir <= SwipeDir::TopToBottom; }
    bool IsForward() const { return swipeDir == SwipeDir::BottomToTop || swipeDir == SwipeDir::RightToLeft; }

    SwipeDir swipeDir = SwipeDir::RightToLeft;
    bool enbaleAuto = true, enbaleDrag = true, enbaleNodeTips = false;
    float swipeDura = 5;    // seconds from one picture to the next
    float swipeTime = 0.5;  // that a move takes

    Pictures pictures;
    Tips tips;
    int shown = 0;    // goes on counting after the last picture
    float strip = 0;  // the same, while it moves
    TweenPtr move;
    std::optional<double> untilNext;
};

}  // namespace vobrk
