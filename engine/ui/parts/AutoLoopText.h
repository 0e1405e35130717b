#pragma once
#include "engine/ui/Tween.h"
#include "engine/ui/Widget.h"

namespace vobrk {

// A text too long for its box goes back and forth in it by itself; a finger holds and drags
// it. What lies around it clips it.
class AutoLoopText : public Component {
public:
    bool vertical = false;
    int speed = 40;    // units a second
    int padding = 10;  // behind the text

protected:
    void ReadFields(FieldReader& reader) override;
    void Start() override;

private:
    void LateUpdate() override;
    void Fit();
    void BeginLoop();
    void OnPress(PointerEvent);
    void OnDragged(PointerEvent event);
    void OnRelease(PointerEvent);

    Vector2 startPosition, textSize;  // the box
    Vector2 loopEndPosition;
    std::string lastText;
    float fontSize = 0;
    int checkInterval = 0;  // frames since the last look at the text
    bool canLoop = false;
    bool draged = false;
    TweenPtr loopSequence, continueTimer;
};

}  // namespace vobrk
