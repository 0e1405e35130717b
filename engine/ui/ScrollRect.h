#pragma once
#include <functional>

#include "engine/ui/Widget.h"

namespace vobrk {

// A window on something larger that fingers and the wheel move. The content is its first
// child and hangs from the upper left corner.
class ScrollRect : public Widget {
public:
    ScrollRect() { catchesPointer = clips = true; }

    bool horizontal = false;
    bool vertical = true;
    float scrollSensitivity = 30;  // units a notch of the wheel

    Widget* Content();

    // How far it is scrolled, as shares of the whole way: 1 is the top and the right.
    Vector2 NormalizedPosition();
    void SetNormalizedPosition(Vector2 shares);

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void Arrange() override;
    void Stop() { speed = {}; }
    void StayInside();

private:
    void OnDragged(PointerEvent event);
    void OnReleased(PointerEvent event);
    void OnWheeled(PointerEvent event);
    void MoveBy(Vector2 way);
    Vector2 Overhang();  // how much larger the content is

    Vector2 speed;  // it glides on after a finger has left it
    double draggedAt = 0;
    bool isDragged = false;
};

}  // namespace vobrk
