#include <algorithm>
#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/ui/ScrollRect.h"
#include "engine/view/Input.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {

// Two fingers make it larger and smaller. The ScrollRect around it doesn't scroll meanwhile.
class PinchZoomWithMouse : public Component {
protected:
    void ReadFields(FieldReader& reader) override {
        reader.Read("minScale", minScale);
        reader.Read("maxScale", maxScale);
        reader.Read("touchSensitivity", touchSensitivity);
        reader.Read("scrollRect", scrollRect);
    }

    void Update() override {
        std::vector<Vector2> fingers;
        for (const Touch& touch : Input::Touches()) {
            if (touch.phase != TouchPhase::Ended && !touch.isLifted) fingers.push_back(touch.place);
        }
        const bool isPinching = fingers.size() == 2;
        if (isPinching) Pinch(std::hypot(fingers[1].x - fingers[0].x, fingers[1].y - fingers[0].y));
        if (isPinching != wasPinching) HoldScrolling(isPinching);
        wasPinching = isPinching;
    }

    void OnDisable() override {
        if (std::exchange(wasPinching, false)) HoldScrolling(false);
    }

private:
    void Pinch(float distance) {
        const float last = std::exchange(lastTouchDistance, distance);
        if (!wasPinching) return;
        const float change = (distance - last) * touchSensitivity * 0.001f;
        const float scale = std::clamp(Owner()->localScale.x + change, minScale, maxScale);
        Owner()->localScale = {scale, scale};
    }

    void HoldScrolling(bool isHeld) {
        if (!scrollRect) return;
        if (isHeld) scrolls = {scrollRect->horizontal, scrollRect->vertical};
        scrollRect->horizontal = !isHeld && scrolls.first;
        scrollRect->vertical = !isHeld && scrolls.second;
    }

    float minScale = 0.7f, maxScale = 2, touchSensitivity = 1;
    Ref<ScrollRect> scrollRect;
    float lastTouchDistance = 0;
    bool wasPinching = false;
    std::pair<bool, bool> scrolls;  // as the layout has it: to the side, up and down
};
const Kinds<Component>::Of<PinchZoomWithMouse> registered;

}  // namespace

}  // namespace vobrk
