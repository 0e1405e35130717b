#pragma once
#include <map>

#include "engine/ui/Widget.h"

namespace vobrk {

class InputField;

// Turns fingers into what widgets hear: a press and its release on the same widget are a click, unless the
// finger has begun to drag something.
class Fingers {
public:
    static constexpr float DragDistance = 12;  // canvas units before a press becomes a drag
    static constexpr double LongPress = 0.5;

    void Handle();
    void Tap(Vector2 place);

private:
    struct Finger {
        Ref<Widget> pressed;
        Ref<Widget> dragged;
        Vector2 began;
        Vector2 last;
        double pressedAt = 0;
        bool isDragging = false;
        bool isOver = true;  // still on what it pressed
        bool wasLong = false;
    };

    void Press(int64_t id, Vector2 place);
    void Move(int64_t id, Finger& finger, Vector2 place);
    void Leave(int64_t id, Finger& finger, Vector2 place, Vector2 before);
    void Release(int64_t id, Finger& finger, Vector2 place);

    std::map<int64_t, Finger> fingers;
};

}  // namespace vobrk
