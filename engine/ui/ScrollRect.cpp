#include "engine/ui/ScrollRect.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<ScrollRect> registered;
constexpr double restTime = 0.1;  // a finger that stood still that long flings nothing
}  // namespace

void ScrollRect::ReadFields(FieldReader& reader) {
    Widget::ReadFields(reader);
    reader.Read("horizontal", horizontal);
    reader.Read("vertical", vertical);
}

void ScrollRect::Awake() {
    if (Widget* content = Content()) {
        Vector2 size = content->Size();
        content->pivot = {0, 1};
        content->SetRect(0, 0, size.x, size.y);
    }
    onTouch.Add(On(this, &ScrollRect::Stop));
    onDrag.Add(On(this, &ScrollRect::OnDragged));
    onEndDrag.Add(On(this, &ScrollRect::OnReleased));
    onWheel.Add(On(this, &ScrollRect::OnWheeled));
}

Widget* ScrollRect::Content() {
    if (Owner()->ChildCount() == 0) {
        auto* content = World::Create("Content", Owner())->AddComponent<Widget>();
        content->pivot = {0, 1};
        content->SetRect(0, 0, Size().x, Size().y);
    }
    return Owner()->Child(0)->GetComponent<Widget>();
}

Vector2 ScrollRect::Overhang() {
    Vector2 way = Content()->Size() - Size();
    return {std::max(0.0f, way.x), std::max(0.0f, way.y)};
}

Vector2 ScrollRect::NormalizedPosition() {
    Vector2 way = Overhang(), at = Content()->anchoredPosition;
    return {way.x > 0 ? -at.x / way.x : 0, way.y > 0 ? 1 - at.y / way.y : 1};
}

void ScrollRect::SetNormalizedPosition(Vector2 shares) {
    Vector2 way = Overhang();
    Content()->anchoredPosition = {-shares.x * way.x, (1 - shares.y) * way.y};
    Stop();
}

void ScrollRect::OnDragged(PointerEvent event) {
    if (!IsEnabled()) return;
    isDragged = true;
    MoveBy(event.moved);
    float seconds = std::max(0.001f, static_cast<float>(World::Time().unscaledDelta));
    speed = event.moved * (1 / seconds);
    draggedAt = World::Time().unscaledTime;
}

void ScrollRect::OnReleased(PointerEvent) {
    isDragged = false;
    if (World::Time().unscaledTime - draggedAt >= restTime) Stop();
}

void ScrollRect::OnWheeled(PointerEvent event) {
    Vector2 way = event.moved * Vector2{scrollSensitivity, -scrollSensitivity};
    if (!vertical) way.x -= way.y;  // most wheels know only up and down
    if (IsEnabled()) MoveBy(way);
}

void ScrollRect::MoveBy(Vector2 way) {
    Content()->anchoredPosition =
        Content()->anchoredPosition + way * Vector2{horizontal ? 1.0f : 0, vertical ? 1.0f : 0};
}

void ScrollRect::StayInside() {
    Vector2 way = Overhang(), &at = Content()->anchoredPosition;
    at = {std::clamp(at.x, -way.x, 0.0f), std::clamp(at.y, 0.0f, way.y)};
    dragsSideways = horizontal && way.x > 0;
    dragsUpright = vertical && way.y > 0;
}

void ScrollRect::Arrange() {
    if (!Content()) return;
    if (!isDragged && speed != Vector2()) {
        auto seconds = static_cast<float>(World::Time().unscaledDelta);
        float left = std::pow(0.05f, seconds);
        MoveBy(speed * ((1 - left) / 3));  // as far in one long frame as in many short ones
        speed = speed * left;
        if (std::hypot(speed.x, speed.y) < 5) Stop();
    }
    StayInside();
}

}  // namespace vobrk
